#include "screens/map/map_cards.h"

#include "rules/expedition/exploration.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"
#include "screens/map/exploration_map.h"
#include "screens/trips/freight_cards.h"
#include "screens/trips/merchant_cards.h"

static void add_tile(ExplorationPanel& panel, ExplorationMap& map, Grid& tiles, const std::string& id,
                     const std::string& title) {
    auto& tile = tiles.add<TouchActionButton>("", "MapLocateTarget_" + id);
    ExpeditionTheme::tile(tile, map.selected() == id);
    tile.set_least_size({0, 92});
    tile.tooltip = title;
    tile.across = Fit::expand();
    auto& face = tile.add<Column>(4.f);
    face.fill({4, 6, 4, 6});
    auto& icon = face.add<MapLocatorIcon>(id);
    icon.across = Fit::center();
    auto& caption = LocationCard::text(face, title, 14);
    caption.wrap(2);
    caption.align = Align::center;
    tile.on_later(tile.pressed, [&panel, &map, id] {
        panel.close_card();
        id == "player" ? map.locate_player() : map.focus_place(id);
    });
}

void MapCards::open_locator(ExplorationPanel& panel, ExplorationMap& map) {
    auto& card = panel.open_card({.title = "定位", .name = "MapLocator"});
    LocationCard::text(card.column(), "选择地点后在地图上居中标记。", 15);
    auto& list = card.column().add<SmoothScroll>();
    list.set_growing(true);
    auto& tiles = list.add<Grid>(4, Size{6, 6});
    add_tile(panel, map, tiles, "player", "当前位置");
    for (const MapPin* pin : map.pins()) add_tile(panel, map, tiles, pin->id, pin->title);
    if (FreightTrade::available(panel.game.state))
        LocationCard::action(card.column(), "收音机 · 求购广播", "MapFreightRadio",
                             [&panel] { FreightCards::open_radio(panel); });
    LocationCard::action(card.column(), "固定采购点", "OpenMerchantList",
                         [&panel, &map] { MerchantCards::open_list(panel, map); });
}

void MapCards::open_hidden_places(ExplorationPanel& panel) {
    const Exploration::Places places = panel.outing.hidden_places();
    auto& card = panel.open_card({.title = "隐藏地点", .name = "HiddenPlacesCard"});
    Column& rows = card.column();
    if (places.empty()) {
        LocationCard::text(rows, "还没有隐藏地点。", 17);
        return;
    }
    LocationCard::text(rows, "恢复只显示原标记，不刷新物资或探索进度。", 15);
    auto& list = rows.add<SmoothScroll>();
    list.set_growing(true);
    auto& buttons = list.add<Column>(8.f);
    for (const std::string& place : places) {
        auto& restore = LocationCard::action(buttons, "恢复 · " + Sites::name(Sites::of_pin(place)),
                                             "RestorePlace_" + place,
                                             [&panel, place] { panel.dispatch("restore_place", place); });
        restore.set_enabled(!panel.game.cycle.is_away(), "先回店后再恢复地点。");
    }
    if (panel.game.cycle.is_away()) LocationCard::text(rows, "先回店后再恢复地点。", 15);
}
