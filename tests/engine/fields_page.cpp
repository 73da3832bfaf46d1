#include "engine/fields_page.h"

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/drop_down.h"
#include "engine/label.h"
#include "engine/number_field.h"
#include "engine/scroll_area.h"
#include "engine/slider.h"
#include "engine/text_field.h"

static Row& captioned(Control& into, const std::string& caption) {
    auto& row = into.add<Row>(10.f);
    auto& label = row.add<Label>(caption);
    label.set_least_size({84, 0});
    label.align_down = Align::center;
    return row;
}

static void add_settings(Control& page) {
    auto& volume = captioned(page, "音量").add<Slider>(0, 100, 5, "Volume");
    volume.across = Fit::expand();
    volume.set_value(65);
    auto& rate = captioned(page, "帧率").add<DropDown>("FrameRate");
    rate.add_choice(60, "流畅 · 60帧");
    rate.add_choice(30, "省电 · 30帧");
    auto& target = captioned(page, "送到").add<DropDown>("Target");
    target.across = Fit::expand();
    const char* const PLACES[] = {
        "店铺地面",  "背包",       "食物箱 #12", "材料箱 #7",
        "装备柜 #3", "药品箱 #21", "大货车货厢", "河对岸旧仓库二层靠窗的那一排铁架"};
    for (Int id = 0; const char* place : PLACES) {
        target.add_choice(id, place, id != 4);
        ++id;
    }
    target.choose(2);
}

static void add_fields(Control& page) {
    auto& name = captioned(page, "店名").add<TextField>("给小店起个名字", "ShopName");
    name.across = Fit::expand();
    name.most_characters = 12;
    auto& sign = captioned(page, "招牌").add<TextField>("", "Sign");
    sign.across = Fit::expand();
    sign.set_text("月光小店，夜里也亮着灯，一直开到最后一位客人收好他的伞");
    auto& amount = captioned(page, "订货").add<NumberField>(1, 50, "Amount");
    amount.set_unit("件");
    amount.set_value(12);
    auto& offer = captioned(page, "整单报价");
    offer.add<Button>("−5%");
    auto& price = offer.add<NumberField>(1, 900, "Price");
    price.show_steps(false);
    price.set_value(186);
    offer.add<Button>("＋5%");
}

static void add_lists(Control& page) {
    using Axis = ScrollArea::Axis;
    auto& strip = page.add<ScrollArea>(Axis::fixed, Axis::no_bar, "Regions").add<Row>(6.f);
    for (int region = 1; region <= 14; ++region) strip.add<Button>(std::to_string(region));

    auto& lists = page.add<Row>(10.f);
    lists.down = Fit::expand();
    auto& goods = lists.add<ScrollArea>("Goods");
    goods.across = Fit::expand(1.4f);
    auto& rows = goods.add<Column>(6.f);
    for (const char* good :
         {"鸡蛋 ×32", "燃油 ×4", "干净的水 ×12", "铜线 ×1", "电池 ×2", "毛巾 ×3", "旧收音机 ×1", "蜡烛 ×9",
          "缝纫包 ×1", "罐头肉 ×6", "肥皂 ×8", "绷带 ×5", "木料 ×20", "种子 ×14", "旧报纸 ×3"}) {
        auto& row = rows.add<Button>(std::string("□ ") + good, good);
        row.align = Align::begin;
    }
    auto& map = lists.add<ScrollArea>(Axis::bar_always, Axis::bar_always, "Map");
    map.across = Fit::expand();
    auto& places = map.add<Grid>(5, Size{8, 8});
    for (int place = 1; place <= 60; ++place) places.add<Button>(std::to_string(place));
}

void build_fields_page(Control& page) {
    auto& frame = page.add<Panel>("Page");
    frame.fill(8);
    auto& column = frame.add<Column>(8.f);
    add_settings(column);
    add_fields(column);
    add_lists(column);
}
