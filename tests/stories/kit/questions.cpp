/*
 * Puts one confirmation dialog, one body window and five drop-down lists on a page to be tried
 * out. All the questions share the dialog: a button fills it with its texts and opens it, and the
 * answer is passed to the caller as the caption of the button that was pressed. The page frees
 * itself at the end.
 */
#include "questions.h"

#include "base/text.h"
#include "engine/containers.h"
#include "engine/drop_down.h"
#include "engine/text_field.h"
#include "screens/kit/dropdown_style.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/field_modal.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/status_meter.h"

namespace {

using DropdownStyle::Palette;

// A question that names no answers of its own gets the usual two, confirm and cancel.
struct Question {
    const char *asked_by, *text, *yes = "确认", *no = "取消";
};
constexpr Question QUESTIONS[] = {
    {"丢弃撬棍", "撬棍 · 蓝色品质 × 1\n确认丢弃这件物品？丢弃后无法找回。"},
    {"删除店铺", "小店会被删除，没法撤退。"},
    {"外出准备", "外出前是否先配装准备？", "装配", "不装配"},
    {"离开仓库", "当前还有未收物资。继续将留下它们，不能回来领取。确认离开？"},
    {"先回家", "当前还有未收物资，离开后会保留，可通过「区域」中的编号回来领取。确认继续？"},
};

constexpr std::pair<const char*, Palette> PAGES[] = {{"野外", Palette::field},
                                                     {"店里", Palette::shop},
                                                     {"手册", Palette::paper},
                                                     {"设置", Palette::settings},
                                                     {"柜台", Palette::trade}};

class Questions : public Panel {
public:
    explicit Questions(std::function<void(const std::string&)> say)
        : Panel("Questions"),
          _say(std::move(say)),
          _question(add<ExplorationConfirmation>()),
          _body(add<FieldModal>(FieldModal::Shape{.name = "Body", .title = "状态与装备"})) {
        fill();
        auto& column = add<Column>(8.f);
        auto& name = column.add<TextField>("店名", "ShopName");
        name.set_text("月光小店");
        // Keeping a reference is enough, since the table lives as long as the program.
        for (const Question& question : QUESTIONS)
            column.add<Button>(question.asked_by, [this, &question] { _ask(question); });
        for (auto [page, palette] : PAGES) _add_choice(column, page, palette);
        column.add<Button>("看身体", [this] { _body.open(); });
        column.add<Button>("看完了", [this] { free(); });
        // The caption is read when the answer comes, so one handler serves all questions: the one
        // about going out says "装配。", most others "确认。".
        on(_question.confirmed, [this] { _say(_question.accept_button().caption() + "。"); });
        on(_question.canceled, [this] { _say(_question.cancel_button().caption() + "。"); });
        _fill_body();
    }

private:
    void _fill_body() {
        auto& meters = _body.content().add<Row>(8.f);
        make_status_meter(meters, "生命", 62, HEALTH_COLOR);
        make_status_meter(meters, "体力", 100, STAMINA_COLOR);
        _body.content().add<Button>("歇一会儿", [this] { _body.set_status("已经休息过了。"); });
    }

    // Sets all four texts every time. One left out would still show what the question before had
    // put there.
    void _ask(const Question& question) {
        _question.title = question.asked_by;
        _question.dialog_text = question.text;
        _question.ok_button_text = question.yes;
        _question.cancel_button_text = question.no;
        _question.popup_centered();
    }

    static void _add_choice(Column& column, const char* page, Palette palette) {
        auto& place = column.add<Row>();
        Theme theme;
        DropdownStyle::apply(theme, palette);
        // The theme is set on the row around the list and not on the page, so five palettes can
        // stand below one another without mixing.
        place.set_theme(theme);
        auto& choice = place.add<DropDown>(page);
        choice.across = Fit::expand();
        // The last argument is false for the ids 3, 10, 17 and 24, which read as pages 4, 11, 18
        // and 25, so both kinds of choice turn up along the way when scrolling.
        for (Int id = 0; id < 30; ++id)
            choice.add_choice(id, format_text("%s · 第 %d 页", page, id + 1), id % 7 != 3);
    }

    std::function<void(const std::string&)> _say;
    ExplorationConfirmation& _question;
    FieldModal& _body;
};

}  // namespace

void open_questions(Control& screen, std::function<void(const std::string&)> say) {
    screen.add<Questions>(std::move(say));
}
