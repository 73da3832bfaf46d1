/*
 * Builds a handbook page about making goods from a fixed table of texts. The number asked for is
 * brought into range, and its entry supplies the title, the picture and three steps. The first
 * step shares a row with the picture, while the other two stand below it. The row in the footer
 * turns pages by calling open again with another number, which builds the content anew.
 */
#include "screens/guide/smoke_business_guide.h"

#include "engine/picture_view.h"
#include "screens/art/approved_art.h"
#include "screens/guide/book_menu.h"
#include "screens/guide/book_visual_style.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"

namespace {
struct Step {
    const char *heading, *text;
};
// `kind` is also the name of the picture under items/, and open reads exactly three steps.
struct Page {
    const char *title, *kind;
    Step steps[3];
};
}  // namespace

static constexpr Page PAGES[] = {
    {"卷烟",
     "cheap_cigarette",
     {{"备料", "烟草收割得到烟丝；布料可从探索、客人进货或电话订购取得。"},
      {"放进工作台", "一级：烟丝 ×2＋布料 ×1，做出粗制卷烟 ×2。无需图纸。"},
      {"做精品",
       "二级：芳香烟丝 ×2＋布料 ×1，做出精品香烟 ×1。需学习图纸；烟酒老板开局已掌握，"
       "卷烟每批有25%概率多得1份。"}}},
    {"槟榔",
     "fresh_betel",
     {{"种下幼苗", "种植槟榔幼苗，供给充足时7天成熟。收割后留着植株，每4天可再收一批。"},
      {"加工再卖", "鲜槟榔 ×2 放进一级加工台，制成散装槟榔 ×1。鲜果不是直接吃的食物。"},
      {"递给客人", "成品从库存拖给柜台前的客人。烟酒老板售卖烟酒槟榔，售价提高10%，同行进货便宜10%。"}}},
    {"酿酒",
     "brewery",
     {{"先酿米酒", "一级酿造台：谷物 ×3＋净水1000ml，等待2天，得到米酒 ×2。"},
      {"睡醒回来收",
       "点击酿造台装卸原料，开始酿造。装水容器用完仍会留下；酿好后点「领取成品」；"
       "烟酒老板每批有25%概率多得1份。"},
      {"升级更多酒",
       "二级：葡萄 ×4＋净水500ml，3天得葡萄酒 ×2。三级：谷物 ×5＋燃料 ×1＋净水1000ml，"
       "4天得白酒 ×2。两种配方均需图纸。"}}}};
static constexpr Int LAST = std::ssize(PAGES) - 1;

// Returns the column so that the caller can still lay it out, as the first step does to fill its
// row.
static Column& add_step(ShopFront& front, Control& parent, const Step& step) {
    auto& lines = parent.add<Column>(2.f);
    front.label(lines, step.heading, 17);
    front.label(lines, step.text, 15);
    return lines;
}

void SmokeBusinessGuide::open(ShopFront& front, Int page) {
    constexpr Size PICTURE{64, 64};
    // With three pages, 7 opens page 2 and -1 opens page 0, so the table is never read outside its
    // bounds.
    const Int at = std::clamp<Int>(page, 0, LAST);
    const Page& shown = PAGES[at];
    Column& content = BookMenu::detail(front, BookMenu::Tab::guides, std::string("烟酒生意 · ") + shown.title,
                                       {"新手指南", [&front] { BookMenu::home(front); }});
    auto& top = content.add<Row>(10.f);
    add_step(front, top, shown.steps[0]).fill_row();
    top.add<PictureView>(ApprovedArt::texture(std::string("items/") + shown.kind), PICTURE).down =
        Fit::center();
    add_step(front, content, shown.steps[1]);
    add_step(front, content, shown.steps[2]);
    // Holds the front by reference, so the front must outlive the row that calls this.
    const auto turn = [&front](Int other) { open(front, other); };
    const TurningRow row{
        {"上一页", "SmokePageBack"}, {"下一页", "SmokePageNext"}, at, std::ssize(PAGES), turn};
    row.add_to(front.popup.fixed_footer()).style->color = BookVisualStyle::MUTED;
}
