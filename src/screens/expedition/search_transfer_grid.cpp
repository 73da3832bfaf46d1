#include "screens/expedition/search_transfer_grid.h"

#include <cmath>

#include "engine/scene.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"

void SearchTransferGrid::show(GameState& preview, const std::string& inventory, GridOwner& owner) {
    _preview = &preview;
    warm_grid = true;
    open_inventory(preview, inventory, &owner);
}

static bool stays(const Value& item, const std::string& inventory, Cell cell) {
    return item["inventory"] == inventory && cell == cell_of(item);
}

bool SearchTransferGrid::_can_merge_at(const Value& item, Cell cell) const {
    if (drag_inventory() == FINDS || item["returned"].flag()) return false;
    const Int uid = item["uid"].whole(), target = _preview->item_at(drag_inventory(), cell, uid);
    return target != 0 && _preview->merge_error(uid, target).empty();
}

// What lies on the ground is never rearranged there, but it may be put back.
IllustratedGrid::Judgement SearchTransferGrid::judge(Cell pointed, const Value& payload) const {
    if (!_preview || payload["type"] != "shop_item") return {};
    const Value& item = _preview->item(payload["uid"].whole());
    const Cell cell = landing(pointed, payload);
    if (item.is_nothing() || item["inventory"] != payload["source"]) return {};
    const bool back = stays(item, drag_inventory(), cell);
    if (!back && drag_inventory() == FINDS && item["inventory"] == FINDS) return {};
    const bool fits = back || _can_merge_at(item, cell) ||
                      _preview
                          ->placement_error(item["kind"], drag_inventory(), cell, item["rotated"].flag(),
                                            item["uid"].whole())
                          .empty();
    return {area(cell, ItemCatalog::item_footprint(item)), fits, fits};
}

// A place beyond all screens is none: then the pointer tells where it is.
static Point meant(const Control& grid, Point at) {
    constexpr float FARTHEST = 100000;
    const bool is_place = std::abs(at.x) <= FARTHEST && std::abs(at.y) <= FARTHEST;
    return is_place ? at : grid.from_window(Scene::get().pointer_place());
}

bool SearchTransferGrid::can_drop(Point at, const Value& payload) {
    return IllustratedGrid::can_drop(meant(*this, at), payload);
}

void SearchTransferGrid::drop(Point reported, const Value& payload) {
    const Point at = meant(*this, reported);
    const Value item = _preview->item(payload["uid"].whole());
    const Cell cell = landing(cell_at(at), payload);
    if (stays(item, drag_inventory(), cell)) return IllustratedGrid::drop(at, payload);
    auto side = [](const Value& inventory) { return inventory == FINDS ? "finds" : "bag"; };
    Dict request{{"source", side(payload["source"])},
                 {"target", side(drag_inventory())},
                 {"cell", cell},
                 {"uid", item["uid"]}};
    if (item.has("find")) request.set("index", item["find"]);
    later([this, request] { transfer(request); });
}

void SearchTransferGrid::draw(Canvas& canvas) {
    IllustratedGrid::draw(canvas);
    const Value& carried = Scene::get().drag_payload()["uid"];
    for (const Value& entry : entries()) {
        if (entry["uid"] == carried) continue;
        const Color quality = Color::from_hex(ItemQuality::color_for(entry["kind"]));
        canvas.rectangle(area(cell_of(entry), ItemCatalog::item_footprint(entry)).shrunk(1), quality, 2);
    }
}
