#include "screens/expedition/exploration_panel.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "engine/scene.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"
#include "rules/day/day_cycle.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"
#include "screens/combat/outing_status.h"
#include "screens/day/main.h"
#include "screens/expedition/departure_setup.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/field_equipment.h"
#include "screens/expedition/field_pack.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/outing_clock.h"
#include "screens/expedition/outing_steps.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/map/destinations.h"

static constexpr const char* TOO_TIRED = "体力不足";

const char* const ExplorationPanel::NO_BACKPACK =
    "没有随身背包，暂时不能探索。点「去订购背包」，到货后放到店内地面再出发。";
const char* const ExplorationPanel::STORED_BACKPACK = "背包在容器里。先把背包放到店内地面，再出发探索。";

ExplorationPanel::ExplorationPanel(Main& main)
    : Control("ExplorationPanel"),
      game(main),
      outing(main.cycle.exploration()),
      steps(add<OutingSteps>(*this)),
      clock(add<OutingClock>(*this)),
      destinations(add<Destinations>(*this)),
      departure(add<DepartureSetup>(*this)),
      equipment(add<FieldEquipment>(*this)),
      finds(add<FoundThings>(*this)),
      pack(add<FieldPack>(*this)) {
    fill();
    set_visible(false);
    _behind = &add<PictureView>();
    _behind->set_scaling(PictureView::Scaling::covering);
    _behind->set_tint({0.5f, 0.52f, 0.48f, 1});
    _behind->fill();
    _frame = &add<Panel>("OutingFrame");
    _frame->fill();
    auto& rows = _frame->add<Column>(10.f);
    _told = &rows.add<Panel>();
    auto& told = _told->add<Column>(10.f);
    _line = &LocationCard::text(told, "", 15, "OutingNotice");
    _line->set_least_size({0, 22});
    _retry = &LocationCard::action(told, "重试未完成的操作", "RetryOuting", [this] { clock.retry(); });
    _unsaved = &LocationCard::action(told, "上次保存失败 · 点此重试", "RetryOutingSave", [this] {
        const std::string problem = game.save_now();
        say(problem.empty() ? "进度已保存。" : problem);
        game.refresh();
    });
    _content = &rows.add<Column>(9.f);
    _content->down = Fit::expand();
    _show_line();
    on(playing.released(), [this] { game.refresh(); });
}

// Coming and going

void ExplorationPanel::open_preparation() {
    if (bag_uid == 0) bag_uid = game.state.inventories["shop"].get("trip_bag", outing.record["bag"].whole());
    departure_vehicle = Vehicles::selected(game.state);
    destinations.insurance_choices.clear();
    clock.reset();
    _is_at_door = true;
    _page = nullptr;  // the map begins at home
    _said.clear();
    _leave_shop();
    refresh();
}

void ExplorationPanel::choose_gear(Int bag, const std::string& vehicle) {
    if (!game.can_act()) return;
    bag_uid = bag;
    departure_vehicle = vehicle;
    game.state.inventories.edit("shop")["trip_bag"] = bag;
    Vehicles::select(game.state, vehicle);
    game.state.changed();
}

void ExplorationPanel::_leave_shop() {
    if (visible()) return;
    set_visible(true);
    opened();
}

void ExplorationPanel::close() {
    close_card();
    if (_page) _page->go_home();
}

void ExplorationPanel::leave_door() {
    _is_at_door = false;
    refresh();
}

void ExplorationPanel::enter_shop(const std::string& told) {
    _is_at_door = false;
    set_visible(false);
    closed(told);
}

void ExplorationPanel::look_at(View view) {
    if (is_playing() || !outing.is_on_route()) return;
    close_card();
    equipment.close();
    pack.close();
    finds.close();
    if (view == View::way_home) _way_home_from = _view;
    _view = view;
    _said.clear();
    refresh();
}

void ExplorationPanel::step_back() { look_at(_way_home_from); }

std::string ExplorationPanel::place_key() const {
    return format_text("%d:%s/%d", game.state.day, to_text(outing.record["path"]),
                       ExplorationStages::stage(outing));
}

void ExplorationPanel::order_backpack() {
    if (!_is_at_door) return;
    close();
    backpack_wanted();
}

bool ExplorationPanel::back() { return is_playing(); }  // the page has been asked before

void ExplorationPanel::notice(Notice notice) {
    if (notice == Notice::hidden) {
        close_card();
        equipment.close();
        pack.close();
        finds.close();
    }
    Control::notice(notice);
}

// The page

void ExplorationPanel::refresh() {
    if (is_playing()) return;  // whoever plays something lets go of it, and then it comes again
    if (const FieldContext here = field_context(outing); !here.is_home()) {
        _is_at_door = false;
        bag_uid = here.bag;
        departure_vehicle = here.vehicle;
        _leave_shop();
    }
    if (!visible()) return;
    if (!outing.is_on_route()) {
        _view = View::place;
        pack.close();
        finds.close();
    }
    equipment.close();
    pack.refresh();
    finds.refresh();
    _show_line();
    const OutingPageRow& next = due_page(*this);
    const bool stays = _page && &next == _row;
    if (stays && outing.current_node() == _node && _page->refresh()) return;
    if (_page && !stays && !_page->lets_go()) return;
    _is_outdated = stays && _card && _page->frame().waits_for_card;
    if (!_is_outdated) _build(next);
}

void ExplorationPanel::_build(const OutingPageRow& row) {
    constexpr float EDGE = 12;  // of what is told above a page that fills the window
    const bool is_first = !_page;
    if (_page && &row != _row) _page->ended();
    _row = &row;
    _node = outing.current_node();
    advise("");
    _behind->set_picture({});
    _content->free_children();
    auto page = row.make(*this);
    page->down = Fit::expand();
    _page = page.get();
    const OutingPage::Frame frame = _page->frame();
    _frame->style->box =
        Box::flat(_behind->picture().empty() ? frame.color : Color::CLEAR, Color::CLEAR, 0, 0, frame.margin);
    _told->style->box = Box::flat(Color::CLEAR, Color::CLEAR, 0, 0, frame.margin > 0 ? 0 : EDGE);
    _content->adopt(std::move(page));
    _show_line();
    if (is_first)  // he may have opened the shop in the middle of it
        later([shown = Weak<OutingPage>(_page)] {
            if (shown) shown->pause();
        });
}

void ExplorationPanel::show_behind(const Picture& place) { _behind->set_picture(place); }

// What there is to say

void ExplorationPanel::say(const std::string& text) {
    _said = text;
    _show_line();
}

void ExplorationPanel::advise(const std::string& text) {
    _advice = text;
    _show_line();
}

// It has a line of its own above the page, so that nothing moves for it. In the rooms of a place, and in
// fights, the page says it; only what keeps the time of a fight from being saved stands above, with the way
// to try again.
void ExplorationPanel::_show_line() {
    const std::string& text = _said.empty() ? _advice : _said;
    const bool has_line = _page && _page->frame().has_line;
    _line->set_text(text);
    _line->set_visible(has_line || (clock.halted() && !text.empty()));
    _retry->set_visible(clock.halted());
    const std::string unsaved = clock.halted() || game.save_blocked() ? "" : game.last_save_error();
    _unsaved->set_visible(_page && !_page->tells_of_save(unsaved) && !unsaved.empty());
    _told->set_visible(has_line || clock.halted() || _unsaved->visible());
}

void ExplorationPanel::show_save_warning() {
    if (!is_playing()) _show_line();
}

// Whoever has paid for one isn't sent to buy another.
static std::string ordered_backpack(const DayCycle& cycle) {
    for (const Value& parcel : cycle.phone_orders().record()["orders"].list()) {
        const std::string& kind = PhoneGoods::find(parcel["kind"]).item_kind;
        if (ItemCatalog::get_definition(kind).container_kind != "bag") continue;
        if (parcel["status"] == "delivered") return "订购的背包还在柜台上：先收进店里，再出发。";
        return format_text("订购的背包第%d天送到，收进店里再出发。", parcel["due_day"]);
    }
    return "";
}

std::string ExplorationPanel::backpack_notice() const {
    const GameState& state = game.state;
    for (const Value& item : state.contents("shop"))
        if (ItemCatalog::is_bag(item)) return "";
    if (game.trading.has_backpack()) return STORED_BACKPACK;
    const std::string ordered = ordered_backpack(game.cycle);
    return ordered.empty() ? NO_BACKPACK : ordered;
}

bool ExplorationPanel::can_depart() const {
    if (game.cycle.is_away()) return true;
    return game.cycle.phase == "morning" && game.state.minute < Exploration::LAST_DEPARTURE &&
           backpack_notice().empty();
}

std::string ExplorationPanel::departure_notice() const {
    if (game.cycle.survival().stamina <= 0)
        return "体力已耗尽，可查看地点；食用随身口粮恢复后再出发，或回家休息。";
    if (game.cycle.is_away()) return "";
    std::string refusal = backpack_notice();
    return refusal.empty() ? outing.departure_error(bag_uid, game.cycle.phase) : refusal;
}

void ExplorationPanel::add_status_button(Row& row) {
    auto& button = LocationCard::action(row, "状态", "OutingStatus", [this] {
        if (is_playing()) return;
        close_card();
        OutingStatus::open(game, bag_uid, departure_vehicle, [this] { game.refresh(); });
    });
    button.style->least = Size{56, 44};
}

// Cards

LocationCard& ExplorationPanel::open_card(const LocationCard::Shape& shape) {
    auto& card = open_above<LocationCard>(shape);
    on(card.closed, [this] { close_card(); });
    return card;
}

void ExplorationPanel::close_card() {
    if (_card) _card->free();
    _card = {};
    if (_is_outdated) game.refresh();
}

bool ExplorationPanel::is_covered() const {
    return _card || pack.is_open() || finds.is_open() || steps.is_asking();
}

// Prompts

void ExplorationPanel::explain(const std::string& name, const std::string& title, const std::string& text) {
    auto& prompt = ExplorationConfirmation::ask(
        *this, {.name = name, .title = title, .text = text, .accept = "知道了"}, [] {});
    prompt.cancel_button().set_visible(false);
    prompt.accept_button().take_focus();
}

void ExplorationPanel::show_travel_error(const std::string& reason) {
    const bool is_tired = Survival::is_tiredness(reason);
    explain("TravelBlockedPrompt", is_tired ? TOO_TIRED : "暂时无法出发", reason);
}

void ExplorationPanel::show_return_error(const std::string& reason, std::function<void()> retry) {
    ExplorationConfirmation::ask(*this,
                                 {.name = "ReturnHomeErrorPrompt",
                                  .title = "返程未完成",
                                  .text = "尚未完成回家，物资仍然保留。\n" + reason,
                                  .accept = "重试回家",
                                  .cancel = "留在地图"},
                                 [this, retry = std::move(retry)] { later(retry); });
}

// Doing something

void ExplorationPanel::dispatch(const std::string& action, const Value& argument, Answer then) {
    steps.dispatch(action, argument, std::move(then));
}

void ExplorationPanel::request(const std::string& action, const Value& argument,
                               const std::string& question) {
    if (is_playing()) return;
    Dict unheard;  // nobody is asked about what he would be refused
    const Trial trial = try_out(game.cycle.snapshot(), [&](DayCycle& copy) {
        return try_explore_action(copy, action, argument, unheard);
    });
    if (!trial.error.empty()) {
        say(trial.error);
        return refresh();
    }
    const char* title = action == "radar" ? "雷达探测" : action == "forage" ? "店旁搜集" : "确认探索操作";
    const std::string lost = DepartureSetup::lost_day(game.cycle, trial);
    steps.request(
        question + (lost.empty() ? "" : "\n" + lost),
        [this, action, argument] { dispatch(action, argument); }, title);
}

void ExplorationPanel::ask(const std::string& question, std::function<void()> accepted) {
    steps.request(question, std::move(accepted), "确认探索操作");
}

void ExplorationPanel::play_map_journey(const MapJourney::Trip& trip, std::function<void()> arrived) {
    run([this, trip, arrived = std::move(arrived)]() -> Routine {
        bool is_there = false;
        co_await travel(trip, is_there);
        if (is_there) arrived();
    });
}

// The world stands still meanwhile and pays nothing: the action that follows does.
Routine ExplorationPanel::travel(MapJourney::Trip trip, bool& arrived) {
    arrived = false;
    if (is_playing() || !on_screen()) co_return;
    if (trip.to == "shop") trip.stamina = 0;
    if (game.cycle.survival().stamina < trip.stamina) {
        explain("TravelBlockedPrompt", TOO_TIRED, "体力不足，无法前往这个地点。请补充体力，或先回家休息。");
        co_return;
    }
    trip.minutes = std::clamp<Int>(trip.minutes, 0, GameState::LAST_MINUTE - game.state.minute);
    const SaveSnapshot before = game.cycle.snapshot();
    const Holds::Hold hold = playing.hold();
    auto& journey = add<MapJourney>(game.cycle, trip);
    const bool was_whole = co_await heard(journey.completed);
    journey.free();
    if (!was_whole || !on_screen()) co_return;
    arrived = game.cycle.snapshot() == before;
    if (!arrived) say("行程状态已变化，请重新确认。");
}
