/*
 * Loads the item table into rows and an index from kind to row number, and answers from it what
 * follows from a kind. Lookups pass through get_definition, which hands out one shared blank row
 * for a kind it can't find, so name_of or stack_limit return defaults instead of failing. Shape
 * alone also depends on an item's state: footprint hands the state to size_of, which departs from
 * the table's size only for rows marked changes_shape, and then turns the result.
 */
#include "rules/items/item_catalog.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/livestock/animal_lifecycle.h"

namespace ItemCatalog {

// In grams. From exactly this weight on a fish takes 3 x 2 cells, whatever grid policy its state
// names.
static constexpr Int LARGE_FISH_G = 5000;

struct Catalog {
    std::vector<ItemDefinition> rows;
    // Row numbers rather than pointers, which would dangle when the vector grows during loading.
    Dict places;  // of the kinds among the rows
};

static ItemDefinition read(const Content::Row& row) {
    ItemDefinition d;
    auto flag = [&](std::string_view column) { return row.whole(column, 0) != 0; };
    d.kind = row.text("kind");
    d.name = row.text("name");
    d.category = row.text("category");
    d.shown_as = row.text(row.is_empty("shown_as") ? "category" : "shown_as");
    d.found_at = row.text("found_at");
    d.size = Cell(row.whole("width"), row.whole("height"));
    // Has to cover each kind that size_of treats specially. It returns the table's size at once
    // for the others, so a kind added there but not here would never change shape.
    d.changes_shape =
        HuntingPelts::supports(d.kind) || is_one_of(d.kind, {"fresh_fish", "meat_medium", "rat", "chicken"});
    d.color = row.color("color");
    d.price = row.whole("price", 0);
    d.stack = row.whole("stack", 1);
    d.old_food_limit = row.whole("old_food_limit", 0);
    d.old_material_limit = row.whole("old_material_limit", 0);
    d.draft = flag("draft");
    // Needs draft and stack from above. With stack 20 and an empty limit, a draft kind gets 20 and
    // another kind 1.
    d.limit = row.whole("limit", d.draft ? d.stack : 1);
    d.rare = flag("rare");
    d.min_threat = row.whole("min_threat", 0);
    d.inside = Cell(row.whole("inside_w", 0), row.whole("inside_h", 0));
    d.container_kind =
        row.one_of("container_kind", {"", "bag", "crate", "equipment_storage", "fishing_bait_slot"});
    // A kind with a grid of its own but no named container kind serves as its own container kind.
    if (d.container_kind.empty() && d.has_inside()) d.container_kind = d.kind;
    d.blueprint = row.text("blueprint");
    d.order_only = flag("order_only");
    d.catch_only = flag("catch_only");
    d.cook_only = flag("cook_only");
    d.starter_only = flag("starter_only");
    d.armor = row.whole("armor", 0);
    d.bench = row.whole("bench", 0);
    d.mended_with = row.amounts("mended_with");
    d.fertility = row.whole("fertility", 0);
    d.keeps = flag("keeps");
    d.raw = flag("raw");
    d.can_rotate = row.whole("can_rotate", 1) != 0;
    const List facilities = row.words("goes_into");
    for (const std::string& facility : facilities.list()) d.goes_into.push_back(facility);
    d.unpack_to = row.text("unpack_to");
    d.water_ml = row.whole("water_ml", 0);
    d.filters = row.whole("filters", 0);
    // Both columns are checked both ways: armour with bench 0 is a fault, and so is a plain
    // material with bench 1.
    const bool wears = d.category == "weapon" || d.armor > 0;
    if (wears != d.bench > 0) row.fault("bench", "what wears needs one, and nothing else does");
    if (wears == d.mended_with.empty())
        row.fault("mended_with", "what wears needs material, and nothing else");
    if (d.size.x < 1 || d.size.y < 1) row.fault("width", "an item needs at least one cell");
    return d;
}

static const Content::Once<Catalog> CATALOG([] {
    Catalog catalog;
    for (const Content::Row& row : Content::Table("items.tsv")) {
        if (catalog.places.has(row.text("kind"))) row.fault("kind", "it has a row already");
        // Taken before the row is pushed, so the size is the number that this row is about to get,
        // 0 for the first.
        catalog.places.set(row.text("kind"), catalog.rows.size());
        catalog.rows.push_back(read(row));
    }
    return catalog;
});

const std::vector<ItemDefinition>& definitions() { return CATALOG->rows; }

const ItemDefinition& get_definition(const KeyView& kind) {
    // Static, so that the returned reference stays valid. Its empty kind is what makes exists()
    // false.
    static const ItemDefinition BLANK;
    const Value* place = CATALOG->places.find(kind);
    return place ? CATALOG->rows[static_cast<std::size_t>(place->whole())] : BLANK;
}

const std::string& name_of(const KeyView& kind) { return get_definition(kind).name; }

// The pointer to member lets one function serve different number columns, such as armor or
// fertility. Rows at 0 or below drop out, and equal ones keep the table's order.
std::vector<std::string> kinds_by(Int ItemDefinition::* worth) {
    std::vector<std::string> kinds;
    for (const ItemDefinition& row : definitions()) {
        if (row.*worth > 0) kinds.push_back(row.kind);
    }
    std::ranges::stable_sort(kinds, {}, [&](const auto& kind) { return get_definition(kind).*worth; });
    return kinds;
}

std::string item_category(const std::string& kind) { return get_definition(kind).shown_as; }

static Cell fish_size(const Value& state) {
    Int mass = state.get("fish_mass_g", 1000);
    if (mass >= LARGE_FISH_G) return {3, 2};
    if (state.get("_legacy_fish_grid_policy", 2) != 1) return {2, 1};
    // Only under policy 1 does a fish below the large size vary in width: 499 g takes one cell,
    // 500 g two, 2000 g three.
    return {mass < 500 ? 1 : mass < 2000 ? 2 : 3, 1};
}

static Cell size_of(const ItemDefinition& definition, const Value& state, bool lies_somewhere) {
    if (!definition.changes_shape) return definition.size;
    const std::string& kind = definition.kind;
    if (HuntingPelts::supports(kind) && state.get("pelt_grid_version", lies_somewhere ? 1 : 2) == 1) {
        return {kind == "rabbit_pelt" || kind == "pheasant_feathers" ? 1 : 2, 1};
    }
    if (kind == "fresh_fish") return fish_size(state);
    if (kind == "meat_medium" && !state.get("medium_horizontal", !lies_somewhere)) return {1, 2};
    bool animal = kind == "rat" || kind == "chicken";
    // Without the body_grid mark, or before it is grown, an animal keeps the table's size. Growth
    // falls back to age, and then to 0.
    if (animal && state["body_grid"].flag() &&
        state.get("growth", state.get("age", 0)) >= AnimalLifecycle::ADULT_GROWTH) {
        if (kind == "chicken") return {2, 2};
        return state["rat_horizontal"].flag() ? Cell(2, 1) : Cell(1, 2);
    }
    return definition.size;
}

Cell footprint(const std::string& kind, bool rotated, const Value& properties, bool lies_somewhere) {
    const ItemDefinition& definition = get_definition(kind);
    if (!definition.exists()) return {1, 1};
    Cell size = size_of(definition, properties, lies_somewhere);
    return rotated ? Cell(size.y, size.x) : size;
}

// Most things are as large however they lie, and a floor full of them is asked all the time.
Cell item_footprint(const Value& item) {
    const ItemDefinition& definition = get_definition(item["kind"]);
    // Turning a square changes nothing, so neither rotation nor state need be read. The blank row
    // must not end here, since footprint gives an unknown kind 1 x 1.
    if (definition.size.x == definition.size.y && !definition.changes_shape && definition.exists())
        return definition.size;
    return footprint(item["kind"], item["rotated"].flag(), item["state"], true);
}

bool can_rotate(const Value& item) {
    const ItemDefinition& definition = get_definition(item["kind"]);
    if (!definition.can_rotate || is_one_of(definition.category, {"animal", "crop"})) return false;
    // The present shape counts, not the table's: a fish of 400 g under policy 1 takes 1 x 1 and
    // can't be turned.
    Cell size = item_footprint(item);
    return size.x != size.y;
}

bool is_bag(const Value& item) { return get_definition(item["kind"]).container_kind == "bag"; }

Int stack_limit(const std::string& kind) { return get_definition(kind).limit; }
Int equipment_level(const std::string& kind) { return get_definition(kind).bench; }

}  // namespace ItemCatalog
