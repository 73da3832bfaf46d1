#include "screens/day/rest_confirmation.h"

#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/expedition/outing_equipment.h"
#include "screens/day/main.h"
#include "screens/kit/smooth_scroll.h"

static constexpr float WIDTH = 416;
static constexpr Size BUTTON{48, 48};
static const Color CAPTION = 0xfff0ce, WARNING = 0xffb49a;

RestConfirmation::RestConfirmation(Main& game) : WoodDialog("RestConfirmation", 100, WIDTH), _game(game) {
    set_visible(false);
    auto& head = rows().add<Row>();
    _heading = &add_text(head, 22);
    Button& close = add_button(head, Wood::other, BUTTON, "×");
    _date = &add_text(rows(), 18);
    _question = &add_text(rows(), 17);
    auto& list = rows().add<SmoothScroll>("RestPreview");
    list.set_growing(true);
    _list = &list;
    _lines = &list.add<Column>(8.f);
    _dress_wound = &add_button(rows(), Wood::other, BUTTON, "先用绷带包扎", "DressWound");
    on(_dress_wound->pressed, [this] {
        const std::string refusal = _game.act("medicine", OutingEquipment::bandage_at_hand(_game.cycle));
        refusal.empty() ? wound_dressed() : refuse(refusal);
    });
    _notice = &add_text(rows(), 15, "", "RestNotice");

    auto& answers = rows().add<Row>(10.f);
    _cancel = &add_button(answers, Wood::other, BUTTON, "继续整理", "CancelRest");
    _confirm = &add_button(answers, Wood::at_hand, BUTTON, "", "ConfirmRest");
    for (Button* answer : {_cancel, _confirm}) {
        answer->across = Fit::expand();
        answer->style->font = Font{17};
    }
    for (Button* leave : {&close, _cancel}) on(leave->pressed, [this] { set_visible(false); });
    on(_confirm->pressed, [this] { confirmed(); });
}

void RestConfirmation::open(const Lines& warnings) {
    Lines points;
    for (const std::string& line : warnings) points.push_back("• " + line);
    const Int day = _game.state.day;
    _heading->set_text("休息到明天？");
    _date->set_text(format_text("第%d天 → 第%d天", day, day + 1));
    _question->set_text("今天的物资整理好了吗？");
    _dress_wound->set_visible(OutingEquipment::bandage_at_hand(_game.cycle) != 0);
    _notice->set_text("确认后结算生产并保存；缺少供给的生产会暂停。");
    _confirm->set_caption("关灯休息");
    _offer_answers(false);
    if (_game.cycle.weekly().failure_due()) {
        _ask_about_rent(std::move(points));
    } else {
        points.push_back("• 休息后进入明天，今天剩余的时间不会保留。");
        _show_rows(points, 70);
    }
    set_visible(true);
    _cancel->take_focus();
}

void RestConfirmation::_ask_about_rent(Lines points) {
    const Int owed = _game.cycle.weekly().total(), cash = _game.state.cash;
    _date->set_text(format_text("第%d天 · 最后缴款日", _game.state.day));
    _question->set_text("筹齐现金并缴款，可以继续经营。");
    if (cash < owed) {  // no morning follows
        points.clear();
        _dress_wound->set_visible(false);
    }
    points.insert(points.begin(), format_text("应缴租金 %d\n现有现金 %d\n还差现金 %d", owed, cash,
                                              std::max<Int>(owed - cash, 0)));
    _show_rows(points, 100);
    if (cash >= owed) {
        _heading->set_text("结清租金后休息？");
        _notice->set_text("确认后先缴清全部租金，再结算生产并进入明天。");
        _confirm->set_caption("缴租并休息");
    } else {
        _heading->set_text("租金尚未结清");
        _notice->set_text("请先找陆掌柜缴款。此时结束当天，将终止租约并结束本局经营。");
        _confirm->set_caption("结束当天 · 经营失败");
        _offer_answers(true);
    }
}

// The safe one is at hand.
void RestConfirmation::_offer_answers(bool ends_the_run) {
    dress(*_confirm, ends_the_run ? Wood::other : Wood::at_hand);
    dress(*_cancel, ends_the_run ? Wood::at_hand : Wood::other);
    ButtonLook& look = *_confirm->style;
    look.color = look.color_hover = look.color_pressed = ends_the_run ? WARNING : CAPTION;
}

void RestConfirmation::_show_rows(const Lines& lines, float least_height) {
    _lines->free_children();
    for (const std::string& line : lines) add_text(*_lines, 16, line);
    _list->set_least_size({0, least_height});
}

void RestConfirmation::refuse(const std::string& why) { _notice->set_text(why); }

bool RestConfirmation::back() {
    if (!_game.busy()) set_visible(false);
    return true;
}
