/*
 * Connects the shelf and the storage grid to the store that decides about both. A lifted thing
 * gets a payload that says whether it is on offer, planned or owned; the grid below the pointer
 * works out the landing cell and asks the store to judge it, and on a drop to take it. The shelf
 * lays out one pack of each good in a GameState of its own, apart from the game's, and what is
 * shown there is decorated with price, units left and missing friendship.
 */
#include "screens/trips/merchant_grid.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/merchants.h"
#include "screens/trips/merchant_store.h"

static const Color FADED = Color::WHITE.faded(0.5f);

// Asked of the grid itself: in drag_payload() that is where a thing comes from, in judge() and
// carry_out() where it goes.
static bool is_shelf(const IllustratedGrid& grid) { return dynamic_cast<const MerchantShelf*>(&grid); }

Value MerchantGrid::drag_payload(Point from) {
    const Value lifted = IllustratedGrid::drag_payload(from);
    if (lifted.is_nothing()) return {};
    const Value& uid = lifted["uid"];
    // What was lifted lies in this grid, so its uid is found among the entries and the iterator
    // can be dereferenced.
    const auto thing =
        std::ranges::find_if(entries(), [&](const Value& entry) { return entry["uid"] == uid; });
    // The shelf numbers its packs in its own state, so a uid there may equal that of something in
    // the storage. Asking the store about it could find the wrong packs.
    const List packs = is_shelf(*this) ? List() : _store.packs_in(uid.whole());
    Dict payload = lifted;
    payload.set("type", is_shelf(*this) ? OFFER : packs.empty() ? OWNED : PLANNED);
    payload.set("merchant", _store.merchant.id);
    payload.set("kind", (*thing)["kind"]);
    payload.set("rotated", (*thing)["rotated"].flag());
    if (!packs.empty()) payload.set("packs", packs);
    return payload;
}

// Its corner comes to lie where it is held, whatever lies there.
IllustratedGrid::Judgement MerchantGrid::judge(Cell pointed, const Value& payload) const {
    const Cell cell = landing(pointed, payload);
    const MerchantStore::Drop drop = _store.judge(payload, is_shelf(*this), cell);
    return {area(cell, drop.shape), drop.refusal.empty(), drop.refusal.empty() || drop.tells_refusal};
}

// The pointer goes through landing() just as in judge(), so the thing ends up in the cells that
// were marked for it.
std::string MerchantGrid::carry_out(Cell pointed, const Value& payload) {
    return _store.take(payload, is_shelf(*this), landing(pointed, payload));
}

void MerchantGrid::dress(ItemSprite& sprite) const {
    if (sprite.item["planned"].flag()) sprite.tint = FADED;
}

// The shelf

static const std::string SHELF = "merchant_display_shelf";
static constexpr int COLUMNS = 8;

// Takes the day and the stacking settings over from the real state before anything is added, so
// that the packs here are made on the same terms. The inventory is as high as a grid may be, and
// show_goods() shows only the rows in use.
void MerchantShelf::_lay_out(const std::vector<Offer>& goods, const GameState& shop) {
    _shelf.day = shop.day;
    _shelf.individual_items = shop.individual_items;
    _shelf.legacy_food_stacks = shop.legacy_food_stacks;
    _shelf.legacy_material_stacks = shop.legacy_material_stacks;
    _shelf.inventories.set(
        SHELF, Dict{{"size", Cell(COLUMNS, GameState::MOST_CELLS_A_SIDE)}, {"kind", "bag"}, {"owner", 0}});
    for (const Offer& offer : goods) {
        const Dict properties = MapMerchants::properties(offer.kind, shop.day);
        const Cell cell = _shelf.first_space(offer.kind, SHELF, false, 0, properties);
        _shelf.add_item(offer.kind, SHELF, cell, MapMerchants::pack_size(offer.kind), properties);
    }
}

void MerchantShelf::show_goods(const std::vector<Offer>& goods, const GameState& shop, int least_rows) {
    // Laid out once: later calls change prices and numbers, but the goods keep their cells. The
    // find below is dereferenced unchecked, so each call has to list every kind of the first.
    if (_shelf.items().empty()) _lay_out(goods, shop);
    int rows = least_rows;
    std::vector<Value> things;
    for (const Value& pack : _shelf.contents(SHELF)) {
        const auto offer = std::ranges::find(goods, pack["kind"].text(), &Offer::kind);
        Dict thing = pack;
        thing.set("price", offer->price);
        // Counted in pieces, not packs: 4 packs of 30 show as 120.
        thing.set("units", offer->packs * pack["quantity"].whole());
        thing.set("friendship", offer->friendship);
        things.emplace_back(thing);
        // A pack at row 3 that is 2 high needs 5 rows, even if only 3 were asked for.
        rows = std::max(rows, cell_of(pack).y + ItemCatalog::item_footprint(pack).y);
    }
    bind_drag(&_shelf, SHELF, &_store);
    show_inventory({COLUMNS, rows}, things, 0, shop.day);
}

std::string MerchantShelf::kind_at(Cell cell) const { return _shelf.item(item_at(cell))["kind"]; }

bool MerchantShelf::_is_on_offer(Int uid) const {
    return std::ranges::any_of(entries(), [&](const Value& thing) {
        return thing["uid"] == uid && thing["units"].whole() > 0 && thing["friendship"].whole() == 0;
    });
}

Value MerchantShelf::drag_payload(Point from) {
    const Value payload = MerchantGrid::drag_payload(from);
    return _is_on_offer(payload["uid"].whole()) ? payload : Value();
}

void MerchantShelf::touch_press(Point window) {
    // Remembered before the base class handles the press, because can_touch_drag() judges by this
    // cell.
    _touched = cell_at(from_window(window));
    MerchantGrid::touch_press(window);
}

void MerchantShelf::dress(ItemSprite& sprite) const {
    const Value& offer = sprite.item;
    const Int units = offer["units"].whole(), friendship = offer["friendship"].whole();
    if (units == 0 || friendship > 0) sprite.tint = FADED;
    // The pack's own count would read as the stock, so it makes way for the units left. Locked
    // goods show the friendship needed where the price would stand.
    std::erase_if(sprite.signs, [](const ItemSprite::Sign& sign) { return sign.key == "count"; });
    const Point end = sprite.cells * 1;
    sprite.strip = 18;
    sprite.signs.push_back({"units", std::to_string(units), {end.x, 0}, {-3, -2}, Align::end});
    sprite.signs.push_back(
        {"price",
         friendship > 0 ? format_text("好感%d", friendship) : std::to_string(offer["price"].whole()),
         {end.x / 2, end.y},
         {0, -20},
         Align::center,
         15,
         0,
         0xf0d48e});
}
