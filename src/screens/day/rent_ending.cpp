#include "screens/day/rent_ending.h"

#include "base/text.h"
#include "engine/rule.h"
#include "rules/business/weekly_business.h"
#include "screens/day/main.h"
#include "screens/day/night_sounds.h"
#include "screens/kit/smooth_scroll.h"

static constexpr double DURATION = 2.4, SHUTTER_DOWN = 1.8;  // seconds
static const Color DARK{0.015f, 0.02f, 0.017f, 1};

static void disable_buttons(Node& parent) {
    if (auto* button = dynamic_cast<Button*>(&parent)) button->set_enabled(false);
    for (const auto& child : parent.children()) disable_buttons(*child);
}

RentEnding::RentEnding(Main& game, bool animate, Shutter move_shutter)
    : WoodDialog("RentEnding", 160, 416),
      _game(game),
      _animates(animate),
      _move_shutter(std::move(move_shutter)) {
    disable_buttons(game);
    _write_page();
}

void RentEnding::_write_page() {
    const Value& lease = _game.cycle.weekly().record;
    auto write = [this](const std::string& text, float size, const std::string& name = "") -> Label& {
        Label& label = add_text(rows(), size, text, name);
        label.align = Align::center;
        return label;
    };
    board().name = "RentEndingPanel";
    write("租约终止", 30, "RentEndingTitle");
    write("宽限期已结束，你未能结清租金。\n小卖部的灯，在今晚熄灭了。", 17);
    rows().add<Rule>();
    write(format_text("经营至第 %d 天\n未缴租金 %d\u3000·\u3000剩余现金 %d", lease["ended_day"].whole(),
                      lease["ended_debt"].whole(), _game.state.cash),
          18);
    _add_bills();
    _add_ways_on();
    _note = &write("本局记录已保存，原存档保留。", 15, "RentEndingNote");
}

void RentEnding::_add_bills() {
    std::string text;
    for (const Value& bill : _game.cycle.weekly().record["bills"].list()) {
        if (!text.empty()) text += "\n";
        text += format_text("第%d天：本金%d＋利息%d－已付%d", bill["due"].whole(), bill["amount"].whole(),
                            bill["fee"].whole(), bill["paid"].whole());
    }
    _bills = &rows().add<SmoothScroll>("RentEndingBills");
    _bills->set_least_size({0, 112});
    _bills->set_visible(false);
    add_text(*_bills, 15, text).align = Align::center;
}

void RentEnding::_add_ways_on() {
    auto add = [this](const char* caption, const char* name, std::function<void()> action) {
        Button& button = add_button(rows(), Wood::other, {0, 48}, caption, name);
        button.style->font = Font{17};
        on_later(button.pressed, std::move(action));
    };
    add("查看租金账目", "RentEndingRecords", [this] { _bills->set_visible(!_bills->visible()); });
    add("开一家新店", "RentEndingNewShop", [this] { _leave(Main::To::new_shop); });
    add("返回主菜单", "RentEndingHome", [this] { _leave(Main::To::home); });
}

void RentEnding::entered() {
    WoodDialog::entered();
    Scene::get().set_focus(nullptr);
    if (_animates)
        run(_close_shop());
    else
        _darken(DURATION);
}

Routine RentEnding::_close_shop() {
    board().set_visible(false);
    _shutter.level = -16;
    _shutter.play(NightSounds::shutter());
    for (double passed = 0; passed < DURATION; passed += co_await next_frame()) _darken(passed);
    _darken(DURATION);
    if (const std::string& refusal = _game.last_save_error(); !refusal.empty()) _note->set_text(refusal);
    board().set_visible(true);
}

void RentEnding::_darken(double seconds) {
    shade = DARK.faded(between(0.15f, 0.88f, smooth_step(0, DURATION, seconds)));
    if (_move_shutter) _move_shutter(1 - smooth_step(0, SHUTTER_DOWN, seconds));
}

// The run stays as it ended in its save.
void RentEnding::_leave(Main::To where) {
    const std::string refusal = _game.leave(where);
    if (!refusal.empty()) _note->set_text("未能返回：" + refusal);
}
