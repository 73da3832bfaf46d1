/*
 * Grades a kind by its catalogue price against a table of thresholds, and looks up the grade's
 * name and colour.
 */
#include "rules/items/item_quality.h"

#include "rules/items/item_catalog.h"

namespace ItemQuality {

namespace {

struct Grade {
    Int price;  // from which on a kind has this grade
    const char *name, *color;
};
constexpr Grade GRADES[] = {
    {0, "白", "e8e1c6"},   {50, "绿", "a6dd98"},   {150, "蓝", "88caff"},
    {450, "紫", "d09cff"}, {1000, "金", "ffc967"},
};

}  // namespace

Int grade(const std::string& kind) {
    const Int price = ItemCatalog::get_definition(kind).price;
    // Starts at the highest grade and steps down, so the thresholds must rise: a price of 449 ends
    // at grade 2, 450 at 3.
    Int grade = std::size(GRADES) - 1;
    while (grade > 0 && price < GRADES[grade].price) --grade;
    return grade;
}

std::string name(Int grade) { return GRADES[grade].name; }
std::string color(Int grade) { return GRADES[grade].color; }
std::string color_for(const std::string& kind) { return color(grade(kind)); }

}  // namespace ItemQuality
