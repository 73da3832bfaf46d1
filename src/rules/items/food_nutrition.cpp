#include "rules/items/food_nutrition.h"

#include <map>

#include "base/content.h"

namespace FoodNutrition {

Int kcal(const std::string& kind, Int otherwise) {
    static const auto table = [] {
        std::map<std::string, Int, std::less<>> read;
        for (const auto& row : Content::Table("food_energy.tsv")) read[row.text("kind")] = row.whole("kcal");
        return read;
    }();
    auto found = table.find(kind);
    return found == table.end() ? otherwise : found->second;
}

bool feedable(const std::string& kind) { return kcal(kind) > 0; }

}  // namespace FoodNutrition
