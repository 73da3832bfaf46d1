#include "screens/trade/customer_item_info.h"

#include "base/text.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/water_value.h"
#include "rules/items/weapons.h"
#include "rules/livestock/livestock.h"
#include "screens/art/shop_art.h"
#include "screens/kit/skins.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"

static constexpr float WIDTH = 340, GREATEST_HEIGHT = 700;
static constexpr Size PICTURE{64, 64};

static std::string contents(const Value& item) {
    if (LivingResources::vessel(item)) {
        const char* water = LivingResources::volume(item) == 0 ? "空容器"
                            : LivingResources::dirty(item)     ? "污水"
                                                               : "食用水";
        return format_text("%s / %s · %s\n%s", LivingResources::liters(LivingResources::volume(item)),
                           LivingResources::liters(LivingResources::capacity(item)), water,
                           WaterValue::description(item["kind"], item["state"]));
    }
    const Int calories = LivingResources::calories(item);
    return calories > 0 ? format_text("每份 %d kcal", calories) : "";
}

static std::string description(const Value& item, const std::string& context) {
    const std::string& kind = item["kind"];
    std::vector<std::string> facts{ItemMetadata::category_label(ItemCatalog::item_category(kind)),
                                   contents(item),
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

    auto& text = column.add<SmoothScroll>();
    text.set_growing(true);
    front.label(text, description(item, context));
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
