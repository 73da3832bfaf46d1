/*
 * Lets the player set how much one factory makes, whether its goods are delivered and whether it
 * runs, and shows what the coming night would bring. A press first waits for a save in progress in
 * _latest, then goes through _save to save_factory_plan. The outcome comes back to _settled, which
 * shows the preview that came with it or, after a refusal, has _refresh reckon a new one. _planned
 * holds the world behind the shown preview, so the popup's refreshes reckon again only when that
 * world has changed. begin has to run before anything is shown, as it supplies _switch.
 */
#include "screens/industry/factory_plan.h"

#include "engine/switch.h"
#include "rules/industry/park_actions.h"
#include "screens/day/main.h"
#include "screens/industry/factory_plan_saving.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

static constexpr Size STEP{56, 48};
static constexpr double SECONDS_UNNOTICED = 0.12;  // saved sooner, nothing flickers

FactoryPlan::FactoryPlan(IndustrialParkUi& park_ui, std::string factory)
    : Column(6.f, "FactoryPlan"), park(park_ui), _id(std::move(factory)), _state(park_ui.front.game.state) {
    _add_target();
    _add_delivery();
    tonight = &add<Column>(6.f, "Tonight");
}

void FactoryPlan::begin(const std::string& warehouse_caption) {
    // buttons come back in the order of the list, so back() is "FactoryRun". Its caption stays
    // empty until _show fills it.
    _switch = park.answers({{warehouse_caption, "FactoryWarehouse", [this] { park.warehouse(); }},
                            {"", "FactoryRun", [this] { _toggle(); }}})
                  .back();
    _target->tooltip = target_hint();
    ObjectPopup& popup = park.front.popup;
    // The popup's former refresh is copied into the new one and runs first, so the page keeps what
    // it did before.
    popup.refresh = [this, frame = popup.refresh] {
        frame();
        _refresh();
    };
    _refresh();
}

// What he sets

Button& FactoryPlan::_add_step(Control& row, const char* caption, const char* name, Int by) {
    // The target is read at the press, not when the button is made: two quick presses from 3 give
    // 4 and then 5, because the second waits in _latest for the first.
    auto& button = park.front.button(row, caption, name, [this, by] { set_target(_latest().target + by); });
    action(button);
    button.set_least_size(STEP);
    return button;
}

void FactoryPlan::_add_target() {
    auto& row = add<Row>(8.f);
    _less = &_add_step(row, "－", "TargetLess", -1);
    _target = &park.front.button(row, "", "TargetAmount", [this] { target_pressed(); });
    action(*_target);
    _target->across = Fit::expand();
    _more = &_add_step(row, "＋", "TargetMore", 1);
}

void FactoryPlan::_add_delivery() {
    _delivery = &add<Switch>("", "AutoDelivery");
    _delivery->set_least_size({0, 44});
    _delivery->tooltip = "仅影响该厂之后的新产出。同晚优先供下游生产，剩余次日送店；店满保留包裹。";
    on(_delivery->toggled, [this](bool) { _toggle_delivery(); });
}

// With the last press, too, if the disk was slower than his finger.
FactoryInfo FactoryPlan::_latest() {
    park.front.game.background.finish();
    return factory();
}

void FactoryPlan::set_target(Int count) {
    // With a capacity of 8, a count of 9 is saved as 8 and one of -1 as 0.
    _save("target", Dict{{"id", _id}, {"count", std::clamp<Int>(count, 0, _latest().capacity)}});
}

// One that was to make nothing starts with all that one machine can do.
void FactoryPlan::_toggle() {
    const FactoryInfo now = _latest();
    if (now.target == 0) return set_target(now.kind.capacity);
    _save("toggle", Dict{{"id", _id}});
}

void FactoryPlan::_toggle_delivery() {
    // The new setting is the opposite of the saved one, not what the switch reports. _latest runs
    // before the preview is called, and _state is a reference, so both see the finished state.
    _save("auto_delivery", IndustrialPark::auto_delivery_preview(_state, _id, !_latest().auto_home_delivery));
}

void FactoryPlan::_save(const std::string& operation, const Value& args) {
    ShopFront& front = park.front;
    // The page may be closed before the save ends, so it is held weakly and told only if it is
    // still there. The toast belongs to the front and comes either way.
    const auto settled = [page = Weak(this), &front, operation, id = _id](const std::string& refusal,
                                                                          const ProductionPreview& plan) {
        const bool delivers = IndustrialPark::factory_info(front.game.state, id).auto_home_delivery;
        if (!refusal.empty())
            front.toast(refusal);
        else if (operation == "auto_delivery")
            front.toast(std::string("成品自动送店已") + (delivers ? "开启" : "关闭"));
        if (page) page->_settled(refusal, plan);
    };
    // Started after the save, the timer could miss the _settled that stops it, and would then
    // disable the buttons with nothing left to enable them.
    _waiting = later(SECONDS_UNNOTICED, [this] { _wait(); });  // it may be settled at once
    const std::string refusal = save_factory_plan(front.game, operation, args, settled);
    // When save_factory_plan turns a change down at its own checks it does not call settled, so
    // that refusal is passed on here and takes the same path as a later one.
    if (!refusal.empty()) settled(refusal, {});
}

void FactoryPlan::_wait() {
    for (Button* button : {_less, _target, _more, _delivery, _switch}) button->set_enabled(false);
    if (_status) _status->set_text("正在保存生产计划…");
}

void FactoryPlan::_settled(const std::string& refusal, const ProductionPreview& plan) {
    _waiting.stop();
    if (!refusal.empty()) {
        // A refused change may leave the world as it was, and _refresh would then return early
        // with the buttons still disabled by _wait. An emptied _planned makes it show everything
        // again.
        _planned = {};
        return _refresh();
    }
    // Records the world that the finished plan belongs to, so the next refresh does not reckon the
    // same night again.
    _planned = {_state.items(), _state.inventories, _state.cash, _state.day};
    _show(plan);
}

// What comes of it

void FactoryPlan::_refresh() {
    // If the preview comes to depend on more of the state, that belongs in World too, or a change
    // of it would go unnoticed here.
    World now{_state.items(), _state.inventories, _state.cash, _state.day};
    if (now == _planned) return;
    _planned = std::move(now);
    _show(IndustrialPark::production_preview(_state, _id));
}

void FactoryPlan::_show(const ProductionPreview& plan) {
    const FactoryInfo now = factory();
    const bool can_act = !park.front.game.save_blocked();
    _target->set_caption(target_caption(now));
    _target->set_enabled(can_act);
    _less->set_enabled(can_act && now.target > 0);
    _more->set_enabled(can_act && now.target < now.capacity);
    _delivery->set_caption(std::string("成品自动送店：") + (now.auto_home_delivery ? "开启" : "关闭"));
    _delivery->set_on(now.auto_home_delivery);
    _delivery->set_enabled(can_act);
    _switch->set_caption(switch_caption(now));
    _switch->set_enabled(can_act && can_switch(now));
    // _status points to a label below tonight, so it is cleared along with the children. list may
    // set it again through say_status; if not, _wait leaves it alone.
    tonight->free_children();
    _status = nullptr;
    list(now, plan);
}

Column& FactoryPlan::group(const std::string& heading, const std::string& note, const std::string& sum) {
    Column& lines = card(*tonight, 4).add<Margins>(Sides{4, 0}).add<Column>(2.f);
    auto& row = lines.add<Row>(8.f);
    row.add<Label>(heading, Font{18}).style->color = GOLD;
    auto& words = row.add<Label>(note, Font{15});
    words.style->color = MUTED;
    words.across = Fit::expand();
    words.down = Fit::center();
    row.add<Label>(sum, Font{18}).style->color = PAPER;
    return lines;
}

Label& FactoryPlan::say(Control& group, const std::string& text, Color color) {
    static constexpr float A_LINE = 22;
    Label& line = park.front.label(group, text, 15);
    line.style->color = color;
    line.set_least_size({0, A_LINE});
    return line;
}

void FactoryPlan::say_status(Control& group, const std::string& text) { _status = &say(group, text, PAPER); }
