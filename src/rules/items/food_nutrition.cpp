/*
 * Looks up kinds of food in two tables drawn from items.tsv, one of calories and one of what the
 * player eats.
 */
#include "rules/items/food_nutrition.h"

#include "base/content.h"

namespace FoodNutrition {

static const Content::Once<Dict> KCAL([] { return Content::numbers("items.tsv", "kind", "kcal"); });

// Any entry in the `eaten` column counts, whatever it says; only an empty one leaves the kind out.
static const Content::Once<Dict> EATEN([] {
    Dict eaten;
    for (const Content::Row& row : Content::Table("items.tsv")) {
        if (!row.is_empty("eaten")) eaten.set(row.text("kind"), true);
    }
    return eaten;
});

Int kcal(const std::string& kind, Int otherwise) { return KCAL->get(kind, otherwise); }

// A kind that isn't in the table has 0 kcal and so is no feed.
bool feedable(const std::string& kind) { return kcal(kind) > 0; }

bool edible(const std::string& kind) { return EATEN->has(kind); }
bool is_meal(const std::string& kind) { return edible(kind) || kind == "grain"; }

}  // namespace FoodNutrition
