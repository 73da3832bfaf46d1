#include "screens/shop/shop_room.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/menu/opening_supplies.h"
#include "screens/art/palette.h"
#include "screens/art/shop_art.h"
#include "screens/business/phone_menu.h"
#include "screens/combat/player_status_ui.h"
#include "screens/day/main.h"
#include "screens/day/rest_transition.h"
#include "screens/guide/book_menu.h"
#include "screens/guide/desk_book.h"
#include "screens/shop/counter_bell.h"
#include "screens/shop/counter_button.h"
#include "screens/shop/shop_counter.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"
#include "screens/shop/shop_organizing.h"
#include "screens/shop/shop_scenes.h"
#include "screens/shop/shop_settings_button.h"
#include "screens/shop/shop_stage.h"
#include "screens/shop/shop_status_plate.h"
#include "screens/shop/shutter_action.h"
#include "screens/trade/counter_trade.h"

static std::vector<ShopScenery*> add_scenery(Control& room) {
    auto& walls = room.add<ShopScenery>("shop/room");
    walls.place({0, 0, 480, 342});
    auto& counter = room.add<ShopCounter>();
    counter.place({0, 274, 480, 66});
    return {&walls, &counter};
}

ShopRoom::ShopRoom(ShopFront& front)
    : Control("ShopRoom"),
      _scenery(add_scenery(*this)),
      stage(add<ShopStage>()),
      bell_visual(add<CounterBell>()),
      _front(front) {
    place({{}, {480, 342}});
    stage.place(ShopStage::PLACE);
    bell_visual.place(CounterBell::PLACE);
    _put_out_things();
    _hang_plates();
    _make_hotspots();
}

void ShopRoom::_put_out_things() {
    _jars = &add<PictureView>(Pictures::get("shop/jars"));
    _jars->move({0, 125});
    add<PictureView>(Pictures::get("shop/sign")).move({7, 64});
    add<PictureView>(Pictures::get("shop/phone")).move({10, 258});
    if (OpeningSupplies::enabled(_front.game.state, "cat"))
        add<PictureView>(ShopArt::texture("lucky_cat"), "OpeningLuckyCat").move({88, 261});
}

// Along the upper edge all stand in one row.
static constexpr float ROW_TOP = 6, ROW_HEIGHT = 40;

void ShopRoom::_hang_plates() {
    auto line = [](Control& plate, Rect where, float font_size) -> Label& {
        auto& label = plate.add<Label>();
        label.place(where);
        label.wrap(1);
        label.style->font = Font{font_size};
        label.align_down = Align::center;
        return label;
    };
    date_plate = &add<ShopStatusPlate>("ShopDatePlate");
    date_plate->place({110, ROW_TOP, 162, ROW_HEIGHT});
    _header = &line(*date_plate, {46, 3, 72, 34}, 16);
    _clock = &line(*date_plate, {112, 3, 44, 34}, 15);
    _clock->align = Align::end;
    cash_plate = &add<ShopStatusPlate>("ShopCashPlate", true);
    cash_plate->place({280, ROW_TOP, 116, ROW_HEIGHT});
    _wallet = &line(*cash_plate, {34, 3, 72, 34}, 20);
    _wallet->align = Align::end;
}

TouchActionButton& ShopRoom::_hotspot(const std::string& id, Rect where, const std::string& help,
                                      std::function<void()> action) {
    auto& spot = add<TouchActionButton>("", id, std::move(action));
    spot.place(where);
    spot.tooltip = help;
    spot.cursor = Cursor::hand;
    Box none = Box::empty(), lit = Box::flat(Color(0xffe6b0).faded(0.09f));
    spot.style = {
        .normal = none, .hover = lit, .pressed = none, .disabled = none, .focus = lit, .least = Size{}};
    return spot;
}

void ShopRoom::_make_hotspots() {
    auto& settings = add<ShopSettingsButton>([this] { _front.game.settings_wanted(); });
    settings.place({404, ROW_TOP - 2, 44, 44});  // the cog is as high as the plates
    auto& status = add<CounterButton>("状态", "PlayerStatus", [this] { PlayerStatusUi::open(_front); });
    status.place({44, ROW_TOP, 58, ROW_HEIGHT});
    _help = &add<CounterButton>("?", "ShopHelp", [this] { _front.help_sheet.open(); });
    _help->place({8, 314, 44, 26});
    _help->tooltip = "看看店里都有什么";
    _organize =
        &add<CounterButton>("一键整理", "OrganizeShop", [this] { ShopOrganizing::organize_shop(_front); });
    _organize->place({394, 314, 72, 26});
    _hotspot("ShopSign", {7, 64, 87, 59}, "宣传招牌", [this] { _front.counter.open_sign(); });
    _hotspot("Telephone", {4, 252, 90, 60}, "电话", [this] { PhoneMenu::home(_front); });
    add<DeskBook>([this] { BookMenu::home(_front); }).place({38, 164, 62, 80});
    lever = &_hotspot("ShutterLever", {407, 105, 39, 123}, "长按拉杆");
    lever->is_pulled = true;
    on(lever->held_down, [this] { _front.scenes.hold_lever(); });
    on(lever->let_go, [this] { _front.scenes.let_lever_go(); });
    on(lever->touch_gesture_canceled, [this] { _front.scenes.let_lever_go(); });
    bell = &_hotspot("CustomerBell", {409, 247, 65, 49}, "下一位顾客",
                     [this] { _front.scenes.ring_counter_bell(); });
    using Face = ShutterAction::Face;
    sleep_button = &add<ShutterAction>(Face::rest, "ShutterRest", [this] { _front.scenes.sleep_now(); });
    sleep_button->place({174, 151, 132, 48});
    explore_button = &add<ShutterAction>(Face::door, "ShutterExplore", [this] { _front.door_wanted(); });
    explore_button->place({174, 211, 132, 48});
    explore_button->tooltip = "门口 · 选择地图目的地";
    _door_note = &add<Label>("明早开店前可外出", Font{15}, "DoorNote");
    _door_note->place({174, 221, 132, 28});
    _door_note->align = _door_note->align_down = Align::center;
    _door_note->style->color = Palette::WOOD[5];
    _door_note->style->box = Box::flat(0x1d211e, 0x7c7150, 1, 2);
    for (Node* sign : std::initializer_list<Node*>{&settings, &status, _help, _organize, sleep_button,
                                                   explore_button, _door_note, date_plate, cash_plate})
        sign->join(RestTransition::NOT_AT_NIGHT);
}

void ShopRoom::refresh() {
    const Main& game = _front.game;
    const bool open = game.cycle.phase == "open", free = !_front.scene_busy();
    const float dusk = Daylight::dusk_at(game.state.minute);
    for (ShopScenery* picture : _scenery) picture->dusk = dusk;
    stage.gold = Daylight::gold_at(game.state.minute);
    stage.dusk = dusk;
    _front.scenes.refresh();

    _header->set_text(format_text("第 %02d 天", game.state.day));
    _clock->set_text(game.state.time_text());
    _show_cash();
    sleep_button->set_visible(!open && free);
    const std::string dying = AnimalLifecycle::tonight(game.state);
    sleep_button->tooltip = dying.empty() ? "休息" : dying;
    _help->set_visible(!_front.counter.quick_sale_mode());  // which is written there
    _organize->set_enabled(game.can_act() && !game.cycle.is_away());
    explore_button->set_visible(game.cycle.phase == "morning" && free);
    _door_note->set_visible(game.cycle.phase == "evening" && free);
}

void ShopRoom::show_clutter(bool shown) {
    _jars->set_visible(shown);
    stage.notes_hang = shown;
}

// A long amount is written smaller before it is cut.
void ShopRoom::_show_cash() {
    const std::string cash = format_text("%d", _front.game.state.cash);
    static constexpr float LARGEST = 20, SMALLEST = 11, ROOM = 72;
    float needed = std::max(1.f, TextLayout(cash, Font{LARGEST}).size().x);
    _wallet->style->font = Font{std::clamp(std::floor(LARGEST * ROOM / needed), SMALLEST, LARGEST)};
    _wallet->set_text(cash);
    _wallet->tooltip = "现金 " + cash;
}
