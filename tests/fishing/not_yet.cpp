// Stands in for the rules of livestock until they come. Then this file goes.
#include "rules/livestock/livestock.h"

bool Livestock::is_meat(const std::string& kind) { return kind == "meat_medium"; }
Int Livestock::mass(const Value& meat) { return meat["state"].get("mass_g", 200); }
