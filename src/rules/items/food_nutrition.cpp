#include "rules/items/food_nutrition.h"

#include "base/content.h"

namespace FoodNutrition {

static const Content::Once<Dict> KCAL([] { return Content::numbers("food_energy.tsv", "kind", "kcal"); });

Int kcal(const std::string& kind, Int otherwise) { return KCAL->get(kind, otherwise); }

bool feedable(const std::string& kind) { return kcal(kind) > 0; }

}  // namespace FoodNutrition
