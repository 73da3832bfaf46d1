#include "screens/combat/production_guide.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "screens/combat/player_status_ui.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/livestock/animal_management.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using ProductionGuide::Subject;

namespace {

struct Device {
    std::string kind;
    const char* caption;
};
struct Lesson {
    Subject subject;
    const char *caption, *name, *heading;
    std::array<std::array<const char*, 2>, 3> steps;
    const char* note;
    std::vector<Device> devices;
};

const Lesson LESSONS[] = {
    {Subject::plants,
     "种植 / 收割",
     "ProductionGuide_plant",
     "从种下到收获",
     {{{"1 · 种下", "打开土槽，把种子拖进空土格。"},
       {"2 · 照料", "给水缸补水、肥料槽补肥，休息过夜后生长。"},
       {"3 · 收获", "成熟后点击作物，选「收割」；也可在土槽管理里批量收割。"}}},
     "店内备好一把未留用、耐久可用的镰刀，收割按钮会自动使用它。也能把镰刀拖到成熟作物上。",
     {{"soil", "打开我的土槽"}}},
    {Subject::animals,
     "养殖 / 宰杀",
     "ProductionGuide_animal",
     "喂养、产物与宰杀",
     {{{"1 · 喂养", "把动物放进笼子或鸡舍，往食槽投放可喂食物。"},
       {"2 · 成长", "休息过夜后成长、繁殖或产蛋；产物在对应收集槽里。"},
       {"3 · 宰杀", "点击要宰杀的动物，选「宰杀」，核对后确认。"}}},
     "店内备好未留用的剔骨刀，按钮会自动用刀。留用的种畜不会误宰杀；取消留用后才可操作。",
     {{"coop", "打开我的鸡舍"}, {"cage", "打开我的养殖笼"}}},
};

void open_device(ShopFront& front, const Value& device) {
    front.close_popup();
    if (device["kind"] == "soil") return front.windows.open_container_window(device["inner"]);
    AnimalManagement::open(front, device["uid"].whole());
}

void add_way(ShopFront& front, Column& page, const Device& device) {
    const std::vector<Value> floor = front.game.state.contents("shop");
    const auto own =
        std::ranges::find_if(floor, [&](const Value& item) { return item["kind"] == device.kind; });
    if (own == floor.end()) {
        front.label(
            page, format_text("还没有%s，先在工作台制造或从顾客处购买。", ItemCatalog::name_of(device.kind)));
        return;
    }
    auto& button = front.button(page, device.caption, format_text("GuideOpen_%s", device.kind),
                                [&front, device = *own] { open_device(front, device); });
    ShopMenuStyle::action(button, true);
}

}  // namespace

void ProductionGuide::open(ShopFront& front, Subject subject) {
    Column& page = PlayerStatusUi::page(front, PlayerStatusUi::Tab::guide);
    auto& subjects = page.add<Row>(8.f);
    for (const Lesson& lesson : LESSONS)
        ShopMenuStyle::add_action(subjects, lesson.caption, lesson.name, [&front, other = lesson.subject] {
            open(front, other);
        }).set_enabled(lesson.subject != subject);
    const Lesson& lesson = *std::ranges::find(LESSONS, subject, &Lesson::subject);
    front.label(page, lesson.heading, 19);
    for (const auto& [caption, text] : lesson.steps) {
        Column& step = ShopMenuStyle::card(page);
        front.label(step, caption).style->color = ShopMenuStyle::GOLD;
        front.label(step, text).even_lines = true;
    }
    front.label(page, lesson.note).style->color = ShopMenuStyle::MUTED;
    for (const Device& device : lesson.devices) add_way(front, page, device);
}
