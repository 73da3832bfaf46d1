#include "rules/trips/merchants.h"

#include <algorithm>

#include "base/content.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_values.h"

namespace MapMerchants {

static Point site_of(const Content::Row& row) {
    const Point* near = ExplorationGeography::site(row.text("near"));
    if (!near) row.fault("near", "no such place");
    return {near->x + static_cast<float>(row.real("dx")), near->y + static_cast<float>(row.real("dy"))};
}

static const Content::Once<std::vector<Merchant>> MERCHANTS([] {
    std::vector<Merchant> merchants;
    for (const Content::Row& row : Content::Table("merchants.tsv"))
        merchants.push_back({.id = row.text("merchant"),
                             .name = row.text("name"),
                             .short_name = row.text("short"),
                             .site = site_of(row),
                             .color = row.color("color"),
                             .tagline = row.text("tagline"),
                             .goods = row.amounts("goods")});
    return merchants;
});

const std::vector<Merchant>& all() { return *MERCHANTS; }

const Merchant* find(const std::string& id) {
    const auto found = std::ranges::find(*MERCHANTS, id, &Merchant::id);
    return found == MERCHANTS->end() ? nullptr : &*found;
}

std::string site_id(const std::string& id) { return "merchant_" + id; }

std::optional<Point> site(const std::string& id) {
    const Merchant* merchant = find(id);
    return merchant ? std::optional(merchant->site) : std::nullopt;
}

std::string name_of(const std::string& id) {
    const Merchant* merchant = find(id);
    return merchant ? merchant->name : "";
}

Int pack_size(const KeyView& kind) {
    static const Dict PACKS{{"ammo", 10}, {"shell", 6}, {"rifle_ammo", 10}};
    return PACKS.get(kind, 1);
}

Dict properties(const std::string& kind, Int day) {
    if (kind == "meat_medium")
        return {{"mass_g", 200}, {"species", "pig"}, {"medium_horizontal", true}, {"born_day", day}};
    if (kind == "rat_meat") return {{"mass_g", 100}, {"species", "pig"}, {"born_day", day}};
    return FoodQuality::carries_batch_day(kind) ? Dict{{"born_day", day}} : Dict();
}

Int price(const std::string& kind) {
    const double unit = ItemValues::item_value(kind, properties(kind, 1));  // no day makes it dearer
    return ItemValues::whole_price(unit * static_cast<double>(pack_size(kind)));
}

}  // namespace MapMerchants
