/*
 * Reads the catalogue of the telephone from a table and works out names, contents and prices of
 * what is in it. A list price goes from `worth` through `markup`; `charge` then applies the events
 * in town and the discount, and each of these steps ends in a whole number. The branches on
 * `version` reproduce the prices of earlier orders, so a new rule needs a new version beside them.
 */
#include "rules/business/phone_goods.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/proficiency.h"
#include "rules/items/water_value.h"

static std::vector<PhoneGoods> read() {
    std::vector<PhoneGoods> all;
    for (const Content::Row& row : Content::Table("phone_goods.tsv")) {
        const std::string& kind = row.text("kind");
        // Without an entry in `delivers` the order brings the thing of its own name. Two kinds of
        // order can thus bring the same thing.
        const std::string& item_kind = row.is_empty("delivers") ? kind : row.text("delivers");
        const ItemDefinition& thing = ItemCatalog::get_definition(item_kind);
        if (!thing.exists()) row.fault("delivers", "no such thing");
        all.push_back({.kind = kind,
                       .day = row.whole("day"),
                       .pack = row.whole("pack", 1),
                       .item_kind = item_kind,
                       .other_name = row.text("name"),
                       .use = row.text("use"),
                       .vessel = !row.is_empty("vessel"),
                       .equipment = thing.category == "facility"});
    }
    return all;
}
static const Content::Once<std::vector<PhoneGoods>> GOODS(read);

const std::vector<PhoneGoods>& PhoneGoods::all() { return *GOODS; }

const PhoneGoods& PhoneGoods::find(const std::string& kind) {
    // Static, so that the reference returned for an unknown kind stays valid. Its empty `kind`
    // makes `exists` false.
    static const PhoneGoods NONE;
    auto found = std::ranges::find(*GOODS, kind, &PhoneGoods::kind);
    return found == GOODS->end() ? NONE : *found;
}

std::string PhoneGoods::name(Int version) const {
    const std::string plain = other_name.empty() ? ItemCatalog::name_of(item_kind) : other_name;
    // The number of units is added when the parcel holds several under that version: with a pack
    // of 30, an order of version 4 still has the plain name.
    return units(version) > 1 ? plain + format_text("（%d发/包）", pack) : plain;
}

Dict PhoneGoods::item_state() const {
    if (kind == "aquarium") return {{"ordered_aquarium", true}};
    if (kind == "fertile_egg") return {{"fertilized", true}};
    // Buckets keep their water under another key than the other vessels, so they are asked for
    // before `vessel`.
    if (kind == "water_bucket") return {{"water", 0}};
    return vessel ? Dict{{"liquid_ml", 0}} : Dict();
}

std::string PhoneGoods::group() const {
    if (equipment) return "设备";
    const bool is_supply = is_one_of(ItemCatalog::get_definition(item_kind).category,
                                     {"food", "water", "medical", "ammo", "household", "tool", "weapon"});
    // A vessel is a supply whatever its category says, and equipment has been dealt with above.
    return vessel || is_supply ? "补给" : "材料";
}

// Prices

static double markup(const PhoneGoods& goods, Int version) {
    // Eggs cost three times their worth in every version. Below version 5 everything else costs
    // double; from then on that holds for equipment and blueprints, and the rest costs half as
    // much again.
    if (goods.kind == "fertile_egg") return 3;
    const bool is_taught = ItemCatalog::get_definition(goods.item_kind).category == "blueprint";
    return version < 5 || goods.equipment || is_taught ? 2 : 1.5;
}

// What the goods are worth on a day, before the telephone takes its share.
static double worth(const PhoneGoods& goods, Int day, Int version) {
    // The first version had fixed bases for these two, 25 and 45. From version 2 on they take the
    // same way as other goods.
    if (version == 1 && goods.kind == "water") return 25 * Scarcity::price("water", day);
    if (version == 1 && goods.kind == "water_2l") return 45 * Scarcity::price("water_2l", day);
    if (WaterValue::supports(goods.item_kind))
        return ItemValues::item_value(goods.item_kind, goods.item_state(), Scarcity::price("water", day));
    const Int unit =
        version <= 3 && goods.kind == "meal" ? 80 : ItemCatalog::get_definition(goods.item_kind).price;
    return static_cast<double>(unit * goods.units(version)) * Scarcity::price(goods.kind, day);
}

Int PhoneGoods::price(Int on_day, Int version) const {
    // Made whole before the markup as well as after it. A base of 60 becomes 90 at 1.5 and 120 at
    // 2.
    const Int base = ItemValues::whole_price(worth(*this, on_day, version));
    return ItemValues::whole_price(static_cast<double>(base) * markup(*this, version));
}

double PhoneGoods::event_factor(const GameState& state) const {
    return equipment || vessel ? 1 : WorldEvents::factor(state, item_kind, true);
}

double PhoneGoods::discount(const GameState& state) const {
    // Vessels do get the discount, although events leave them alone.
    return equipment ? 1 : Proficiency::effect(state, "phone");
}

Int PhoneGoods::charge(Int price, double event_factor, double discount) {
    // The event comes first and is made whole before the discount: 100 at 1.2 is 120, and at 0.9
    // of that 108. Merging the two steps could shift a price by one, and a stored order would no
    // longer agree with its recalculation.
    const Int today = ItemValues::whole_price(static_cast<double>(price) * event_factor);
    return ItemValues::whole_price(static_cast<double>(today) * discount);
}
