#include "screens/expedition/exploration_item_info.h"

#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "rules/guide/item_effects.h"
#include "rules/guide/item_hints.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/water_value.h"
#include "rules/items/weapons.h"
#include "screens/art/shop_art.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/skins.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/thing_tile.h"
#include "screens/map/location_card.h"

static constexpr float WIDTH = 360, BESIDE = 24;  // of the window, both sides together
static constexpr Size PICTURE{64, 68};

static std::string room_taken(const Value& item) {
    if (!ItemCatalog::can_rotate(item) && !HuntingPelts::supports(item["kind"])) return "";
    const Cell cells = ItemCatalog::item_footprint(item);
    return format_text("背包占格：%d × %d%s", cells.x, cells.y, cells.x != cells.y ? " · 可旋转" : "");
}

static std::string contents(const Value& item) {
    if (LivingResources::vessel(item)) return WaterValue::description(item["kind"], item["state"]);
    return ItemHints::calories(item);
}

// Of a weapon it begins with the headline, which has been read already.
static std::string effect(const GameState& state, const Value& item) {
    const std::string whole = ItemEffects::summary(item, &state), headline = Weapons::headline(item) + "\n";
    return "使用效果：" + (whole.starts_with(headline) ? whole.substr(headline.size()) : whole);
}

static std::string description(const GameState& state, const Value& item, const std::string& remark) {
    std::vector<std::string> paragraphs{Weapons::headline(item),
                                        LivingResources::introduction(item),
                                        format_text("数量 %d", item["quantity"]),
                                        room_taken(item),
                                        contents(item),
                                        effect(state, item),
                                        remark};
    std::erase(paragraphs, "");
    return joined(paragraphs, "\n\n");
}

ExplorationItemInfo::ExplorationItemInfo(const GameState& state, const Value& item,
                                         const std::vector<Action>& actions, const std::string& remark)
    : Layer(111, "ExplorationItemInfo") {
    touch = Touch::stop;
    fill();
    auto& middle = add<Center>();
    middle.fill({BESIDE / 2, BESIDE / 2});
    auto& card = middle.add<Panel>(Skins::floating(ExpeditionTheme::frame()));
    card.set_least_size({WIDTH, 0});
    card.set_greatest_height(Scene::get().size().y - BESIDE);
    auto& column = card.add<Column>(12.f);

    auto& heading = column.add<Row>(10.f);
    ThingTile::cell(heading, ShopArt::item_texture(item, state.day), PICTURE);
    LocationCard::text(heading, LivingResources::display_name(item), 21, "ExplorationItemTitle").fill_row();
    auto& close = heading.add<Button>("×", [this] { free(); });
    ExpeditionTheme::action(close);
    close.down = Fit::begin();

    auto& scroll = column.add<SmoothScroll>();
    scroll.set_growing(true);
    LocationCard::text(scroll, description(state, item, remark), 16, "ExplorationItemDescription");

    for (const Action& action : actions) {
        auto& button = column.add<Button>(action.caption, "ExplorationItemAction");
        ExpeditionTheme::action(button, true);
        button.wrap();
        button.set_enabled(action.refusal.empty(), action.refusal);
        on(button.pressed, [this, run = action.run] {
            parent()->later(run);
            free();
        });
    }
    ExpeditionTheme::action(column.add<Button>("关闭", [this] { free(); }));
}

bool ExplorationItemInfo::back() {
    free();
    return true;
}

void ExplorationItemInfo::draw(Canvas& canvas) {
    canvas.rectangle({{}, size()}, {0.02f, 0.04f, 0.025f, 0.7f});
}
