#include "screens/shop/shop_front.h"

#include <ranges>

#include "engine/scene.h"
#include "rules/day/explore_action.h"
#include "rules/trade/trading.h"
#include "screens/business/counter_parcels.h"
#include "screens/business/weekly_business_ui.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/fishing/fishing_bond_ui.h"
#include "screens/guide/contextual_guide.h"
#include "screens/guide/guide_record.h"
#include "screens/guide/item_codex.h"
#include "screens/guide/new_player_guide.h"
#include "screens/guide/places.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_floor.h"
#include "screens/shop/shop_help_sheet.h"
#include "screens/shop/shop_notices.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shop_scenes.h"
#include "screens/shop/shop_window.h"
#include "screens/shop/transaction_feedback.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"

void ShopFront::place_as_canvas(Control& control) {
    const Size half = CANVAS / 2;
    control.stretch({0.5, 0.5, 0.5, 0.5}, {-half.x, -half.y, half.x, half.y});
}

static Control& add_canvas(ShopFront& front) {
    auto& canvas = front.add<Control>("ShopCanvas");
    ShopFront::place_as_canvas(canvas);
    canvas.touch = Touch::ignore;
    canvas.crisp_units = true;
    return canvas;
}

static TouchActionButton& add_veil(Control& canvas) {
    auto& veil = canvas.add<TouchActionButton>("", "PopupVeil");
    constexpr float BEYOND = 2000;  // the canvas, to the window's edges
    veil.stretch({0, 0, 1, 1}, {-BEYOND, -BEYOND, BEYOND, BEYOND});
    const Box dark = Box::flat(Color(0x0c100e).faded(0.78f));
    veil.style = {.normal = dark, .hover = dark, .pressed = dark, .disabled = dark, .focus = Box::empty()};
    veil.set_visible(false);
    return veil;
}

// What comes later lies above. Parts may keep each other, but talk to each other only when all are there.
ShopFront::ShopFront(Main& main)
    : Control("ShopFront"),
      game(main),
      canvas(add_canvas(*this)),
      room(canvas.add<ShopRoom>(*this)),
      scenes(add<ShopScenes>(*this)),
      floor(canvas.add<ShopFloor>(*this)),
      counter(add<CounterTrade>(*this)),
      sale_tray(canvas.add<CounterSaleTray>(*this)),
      parcels(canvas.add<CounterParcels>(*this)),
      notices(add<ShopNotices>(*this)),
      windows(add<ContainerWindows>(*this)),
      veil(add_veil(canvas)),
      popup(canvas.add<ObjectPopup>()),
      speech(canvas.add<CustomerSpeech>(*this)),
      transaction_feedback(canvas.add<TransactionFeedback>()),
      customer_ui(add<CustomerTradeUi>(*this)),
      merchant(add<WeeklyMerchant>(*this)),
      visits(add<WeeklyVisits>(*this)),
      fisherman(add<FishingBondUi>(*this)),
      park(add<IndustrialParkUi>(*this)),
      help_sheet(add<ShopHelpSheet>(*this)),
      codex(add<ItemCodex>(*this)),
      guidance(main.guidance),
      guide(canvas.add<NewPlayerGuide>(*this)),
      lessons(main.add<ContextualGuide>(*this)) {
    fill();
    on(popup.close_pressed, [this] { close_popup(); });
    on(veil.pressed, [this] { close_popup(); });
    on(playing.released(), [this] { game.refresh(); });
}

bool ShopFront::can_act() const { return game.can_act() && !scene_busy(); }

bool ShopFront::perform(const std::function<std::string()>& step) {
    game.background.finish();
    if (!can_act()) return false;
    const Int cash = game.state.cash;
    const std::string refusal = game.perform(step);
    if (!refusal.empty()) toast(refusal);
    transaction_feedback.show_amount(game.state.cash - cash);
    return refusal.empty();
}

bool ShopFront::act(const std::string& action, const Value& argument) {
    return perform([&] { return explore_action(game.cycle, game.save_store, action, argument); });
}

void ShopFront::refresh() {
    if (!game.state.has_item(selected_uid)) selected_uid = 0;
    merchant.sync_counter();
    room.refresh();
    floor.refresh();
    windows.refresh();
    notices.refresh();
    counter.refresh();
    sale_tray.refresh();
    parcels.refresh();
    speech.sync();
    if (const auto refresh_page = popup.refresh) refresh_page();  // which may open another
    visits.refresh();
    fisherman.refresh();
    guide.refresh();
    lessons.refresh();
}

void ShopFront::toast(const std::string& text) { notices.toast(text); }
void ShopFront::update_save_warning() { notices.update_save_warning(); }

bool ShopFront::handle_back() {
    if (Scene::get().dragging()) return true;
    const std::vector<FloatingFrame*> windows_open = open_windows();
    if (windows_open.empty()) return guide.fold_away();
    if (auto* window = dynamic_cast<ShopWindow*>(windows_open.front()))
        windows.go_back(*window);
    else if (const auto back = popup.back)
        back();
    else
        close_popup();
    return true;
}

std::vector<FloatingFrame*> ShopFront::open_windows() {
    std::vector<FloatingFrame*> open;
    for (const auto& child : canvas.children() | std::views::reverse)
        if (auto* frame = dynamic_cast<FloatingFrame*>(child.get()); frame && frame->visible())
            open.push_back(frame);
    return open;
}

bool ShopFront::hides_title(Rect place) {
    return std::ranges::any_of(open_windows(), [&](const FloatingFrame* window) {
        return Places::area(place.shared_with(window->title())) > 0;
    });
}

Column& ShopFront::open_popup(const PopupShape& shape, const std::string& caption) {
    veil.set_visible(false);
    popup.open(shape, caption);
    speech.sync();
    return popup.custom();
}

void ShopFront::veil_shop() {
    veil.set_visible(true);
    veil.raise();
    popup.raise();
}

void ShopFront::close_popup(bool cancel) {
    if (popup.visible()) scenes.protect_rest_after_close();
    const auto give_up = cancel && popup.visible() ? popup.given_up : nullptr;
    veil.set_visible(false);
    popup.hide();
    windows.bring_back();
    counter.forget_purchase_target();
    if (give_up) give_up();
    selected_uid = 0;
    game.refresh();
}

Label& ShopFront::label(Control& parent, const std::string& text, float font_size, const std::string& name) {
    auto& label = parent.add<Label>(text, name);
    label.wrap();
    label.style->font = Font{font_size};
    return label;
}

TouchActionButton& ShopFront::button(Control& parent, const std::string& caption, const std::string& name,
                                     std::function<void()> action) {
    auto& button = parent.add<TouchActionButton>(caption, name, std::move(action));
    button.style->least = Size{0, 44};
    return button;
}

TouchActionButton& ShopFront::button(Control& parent, const std::string& caption,
                                     std::function<void()> action) {
    return button(parent, caption, "", std::move(action));
}

TouchActionButton& ShopFront::answer(const std::string& caption, const std::string& name,
                                     std::function<void()> action, bool primary) {
    auto& answer = button(popup.fixed_footer(), caption, name, std::move(action));
    ShopMenuStyle::action(answer, primary);
    return answer;
}

void ShopFront::notice(Notice notice) {
    if (notice == Notice::shown) game.refresh();
    Control::notice(notice);
}

void ShopFront::draw(Canvas& painter) {
    static const Picture ABOVE = Pictures::get("shop/above"), BELOW = Pictures::get("shop/below"),
                         LEFT = Pictures::get("shop/left"), RIGHT = Pictures::get("shop/right");
    painter.rectangle({{}, size()}, 0x1b211e);
    Point corner = (size() - CANVAS) / 2;
    painter.picture(ABOVE, {{corner.x, corner.y - ABOVE.size().y}, ABOVE.size()});
    painter.picture(BELOW, {{corner.x, corner.y + CANVAS.y}, BELOW.size()});
    painter.picture(LEFT, {{corner.x - LEFT.size().x, corner.y}, LEFT.size()});
    painter.picture(RIGHT, {{corner.x + CANVAS.x, corner.y}, RIGHT.size()});
}
