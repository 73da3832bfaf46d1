#include "screens/trade/customer_item_info.h"

#include "base/text.h"
#include "rules/guide/item_effects.h"
#include "rules/guide/item_hints.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/water_value.h"
#include "rules/items/weapons.h"
#include "rules/livestock/livestock.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/skins.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"

static constexpr float WIDTH = 340, GREATEST_HEIGHT = 700;
static constexpr Size PICTURE{64, 64};

static bool is_facility(const std::string& kind) {
    return ItemCatalog::get_definition(kind).category == "facility";
}

static std::string water_in(const Value& vessel) {
    const Int volume = LivingResources::volume(vessel);
    const char* water = volume == 0 ? "空容器" : LivingResources::dirty(vessel) ? "污水" : "食用水";
    return format_text("%s / %s · %s\n%s", LivingResources::liters(volume),
                       LivingResources::liters(LivingResources::capacity(vessel)), water,
                       WaterValue::description(vessel["kind"], vessel["state"]));
}

// With what its level brings, unless that is told as its effect.
static std::string level_of(const Value& facility) {
    const std::string level = format_text("设施 · Lv.%d", FacilityUpgrade::level(facility));
    if (!FacilityUpgrade::has_upgrades(facility["kind"])) return level;
    const std::string benefits = FacilityUpgrade::benefits(facility);
    return benefits == ItemEffects::summary(facility) ? level : level + "\n" + benefits;
}

// What matters most about a thing of its sort.
static std::string details(const Value& item) {
    const std::string& kind = item["kind"];
    if (is_facility(kind)) return level_of(item);
    if (LivingResources::vessel(item)) return water_in(item);
    if (std::string calories = ItemHints::calories(item); !calories.empty()) return calories;
    if (const Int litres = ItemCatalog::get_definition(kind).filters; litres > 0)
        return format_text("剩余过滤次数 %d", item["state"].get("uses", litres));
    return kind == "intel" ? "购买后会把地点记到大地图上。" : "";
}

static std::string description(const GameState& shop, const Value& item, const std::string& context) {
    const std::string& kind = item["kind"];
    Dict one(item);
    one.set("quantity", 1);
    std::vector<std::string> facts{
        is_facility(kind) ? "" : ItemMetadata::category_label(ItemCatalog::item_category(kind)),
        details(item), "使用效果：" + ItemEffects::summary(one, &shop),
        format_text("堆叠上限 %d", ItemCatalog::stack_limit(kind))};
    std::erase(facts, "");
    std::vector<std::string> paragraphs{Weapons::headline(item), Livestock::marks(item), context,
                                        LivingResources::introduction(item), joined(facts, "\n")};
    std::erase(paragraphs, "");
    return joined(paragraphs, "\n\n");
}

void CustomerItemInfo::open(ShopFront& front, const Value& item, const std::string& context) {
    if (ItemCatalog::get_definition(item["kind"]).exists()) front.add<CustomerItemInfo>(front, item, context);
}

CustomerItemInfo::CustomerItemInfo(ShopFront& front, const Value& item, const std::string& context)
    : Layer(110, "CustomerItemInfo") {
    touch = Touch::stop;
    auto& middle = add<Center>();
    middle.fill();
    auto& panel = middle.add<Panel>(Skins::floating(Skins::box("skins/frame", {12, 12})));
    panel.set_least_size({WIDTH, 0});
    panel.set_greatest_height(GREATEST_HEIGHT);
    auto& column = panel.add<Column>(12.f);

    auto& heading = column.add<Row>(12.f);
    ThingTile::cell(heading, ShopArt::item_texture(item), PICTURE);
    auto& title = front.label(heading, LivingResources::display_name(item), 21);
    title.fill_row();
    auto& close = front.button(heading, "×", "ItemInfoClose", [this] { free(); });
    FacilityButtonStyle::apply(close, FacilityButtonStyle::Role::close);
    close.down = Fit::begin();

    auto& text = column.add<SmoothScroll>();
    text.set_growing(true);
    front.label(text, description(front.game.state, item, context));
    front.button(column, "知道了", [this] { free(); });
}

bool CustomerItemInfo::back() {
    free();
    return true;
}

// Beside the card.
void CustomerItemInfo::pointer(PointerEvent& event) {
    if (event.is_press()) free_later();
}

void CustomerItemInfo::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, {0.01f, 0.015f, 0.01f, 0.42f}); }
