/*
 * Fills a given control with one page of sample widgets in many of their states: wrapped and
 * clipped text, disabled and toggled buttons, picture scalings, a drawn gauge and linked text.
 * build_controls_page makes a framed column and passes it to one helper after another, so the
 * order of calls is the order down the page. The widgets belong to the tree they are added to; the
 * references here serve only to set them up.
 */
#include "engine/controls_page.h"

#include "engine/button.h"
#include "engine/check_box.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/painted.h"
#include "engine/picture.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "engine/rich_label.h"
#include "engine/rule.h"
#include "engine/switch.h"
#include "engine/tooltips.h"

static const Color GOLD = 0xdfc892, INK = 0x392e25;

static Label& heading(Control& into, const std::string& text) {
    auto& label = into.add<Label>(text);
    label.style->font = Font{14, true};
    label.style->color = GOLD;
    return label;
}

static void add_title(Control& page) {
    auto& row = page.add<Row>(10);
    auto& title = row.add<Label>("整理店铺 · 今晚的雨下得很大，客人都躲在檐下", "Title");
    title.style->font = Font{22};
    title.style->color = GOLD;
    // The title is longer than its row is likely to allow, so it is held to one line and takes the
    // width that the close button leaves.
    title.wrap(1);
    title.align_down = Align::center;
    title.across = Fit::expand();
    auto& close = row.add<Button>("×", "Close");
    close.style->font = Font{22};
    close.tooltip = "关闭";
}

static void add_labels(Control& page) {
    auto& story = page.add<Label>(
        "老周把收音机搬上柜台，说：“修好它，营地就能听见外面的消息。”零件还差两件，Battery ×2 和铜线 ×1。");
    story.wrap();
    auto& row = page.add<Row>(8);
    auto& cut = row.add<Label>(
        "两行装不下的长说明会在第二行末尾收成省略号，而不是把下面的按钮挤走，也不会盖住旁边的字。");
    // Two lines at most, with the rest shortened to an ellipsis, as the sample text itself says.
    cut.wrap(2);
    cut.style->font = Font{13};
    cut.across = Fit::expand();
    auto& clipped = row.add<Label>("剪到边上的一行字不会撑开");
    // Clipping is the other way to deal with too much text: the line is cut at the edge and does
    // not widen the row.
    clipped.clips = true;
    clipped.across = Fit::expand(0.6f);
    auto& price = row.add<Label>("¥186");
    price.style->font = Font{26, true};
    price.style->color = GOLD;
    price.style->outline = 0x17241e;
    price.style->outline_width = 3;
    auto& boxed = page.add<Label>("“掌柜的，这灯怎么卖？”\n“不卖，留着照路。”");
    boxed.style->box = Box::flat(0xe6d7b0, 0x916846, 2, 6, {14, 10});
    boxed.style->color = INK;
    boxed.align = Align::center;
    // Wrapping works along with the line break already in the text, so each of the two sentences
    // can still break further.
    boxed.wrap();
}

static void add_buttons(Control& page) {
    auto& row = page.add<Row>(10);
    row.add<Button>("确认出售").across = Fit::expand();
    auto& reason = row.add<Button>("送礼", "Gift");
    reason.across = Fit::expand();
    // A disabled button is given the reason along with the state, here that three gifts were
    // already taken today.
    reason.set_enabled(false, "今天已收3次，明天再来");
    auto& icon = row.add<Button>("点灯");
    icon.set_icon(Pictures::get("items/candle"), 26);
    icon.across = Fit::expand();
    // Nothing here gives it the focus; the name only lets other code find it.
    auto& focused = row.add<Button>("留下", "Focused");
    focused.across = Fit::expand();

    auto& tabs = page.add<Row>(6, "Tabs");
    for (const char* name : {"熟客", "订单", "声望"}) {
        // The caption doubles as the name, which the lookup after the loop relies on.
        auto& tab = tabs.add<Button>(name, name);
        tab.toggles = tab.exclusive = true;
        tab.across = Fit::expand();
    }
    // The result is used unchecked, so this text must match one of the names in the loop exactly.
    tabs.find<Button>("订单")->set_on(true);

    auto& wide = page.add<Button>("蜡烛 · 已学会\n照亮店门，夜里客人更愿意停下来看看", "Recipe");
    wide.set_icon(Pictures::get("items/candle"), 36);
    wide.align = Align::begin;
    wide.wrap(2);
}

static void add_choices(Control& page) {
    auto& row = page.add<Row>(12);
    auto& insured = row.add<CheckBox>("购买行程保险", "Insured");
    insured.set_on(true);
    row.add<CheckBox>("留用");
    auto& fixed = row.add<CheckBox>("自动送店");
    // Ticked and disabled together, to show that a box which can't be changed still shows its
    // value.
    fixed.set_on(true);
    fixed.set_enabled(false, "工厂停产时不能送货");
    auto& settings = page.add<Row>(24);
    for (bool on : {true, false}) {
        auto& toggle = settings.add<Switch>(on ? "背景音乐" : "震动", on ? "Music" : "Vibration");
        toggle.across = Fit::expand();
        toggle.set_on(on);
    }
}

static void add_pictures(Control& page) {
    auto& row = page.add<Row>(8);
    // Every picture gets the same image and the same least size, so what differs between the cells
    // comes from scaling, turn or tint. It returns the picture so that a call can go on to set
    // more, as the last one does with its tint.
    auto show = [&](PictureView::Scaling scaling, Canvas::Turn turn = {}) -> PictureView& {
        auto& cell = row.add<Panel>(Box::flat(0x26312d, 0x59605c, 1));
        auto& picture = cell.add<PictureView>(Pictures::get("items/crowbar"));
        picture.set_scaling(scaling);
        picture.set_turn(turn);
        picture.set_least_size({56, 84});
        return picture;
    };
    using enum PictureView::Scaling;
    show(none);
    show(stretched);
    show(fitted, {.quarters = 1});
    show(covering);
    show(fitted, {.mirrored = true}).set_tint(0x7fb6c9);
    auto& gauge = row.add<Painted>([](Canvas& canvas, Size size) {
        // The full ring comes first, since 6.2832 is two pi, and the gold arc is painted over it
        // from a quarter turn before zero. Radius 24 and width 5 reach at most 29 from the middle,
        // which fits the least size of 60.
        canvas.arc(size / 2, 24, 0, 6.2832f, 0x33463b, 5);
        canvas.arc(size / 2, 24, -1.5708f, 2.4f, GOLD, 5);
    });
    gauge.set_least_size({60, 60});
}

static void add_text_with_links(Control& page) {
    auto& credits = page.add<RichLabel>("Credits");
    credits.add_paragraph({{"鸡叫音效", {18, true}, GOLD}}, Align::center);
    // Each piece has a text, a font, a colour and, for a link, the word that identifies it. The
    // separator and the closing remark have no such word and stay plain text.
    credits.add_paragraph({{"素材来源", {14}, Color::CLEAR, "source"},
                           {" · ", {14}},
                           {"CC BY 3.0", {14}, Color::CLEAR, "licence"},
                           {" · 已剪辑及调整音量", {14}, 0x94988a}},
                          Align::center);
}

void build_controls_page(Control& page) {
    auto& frame = page.add<Panel>("Page");
    frame.fill(8);
    auto& column = frame.add<Column>(9);
    add_title(column);
    add_labels(column);
    column.add<Rule>();
    heading(column, "按钮");
    add_buttons(column);
    add_choices(column);
    auto& bar = column.add<ProgressBar>(100, "Bar");
    bar.set_value(64);
    column.add<Rule>();
    add_pictures(column);
    add_text_with_links(column);
    // Added to the page itself and not to the column, so it takes no place in the layout of the
    // samples.
    page.add<Tooltips>();
}
