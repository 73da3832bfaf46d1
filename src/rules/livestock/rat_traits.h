// What rats are born with.
#pragma once

#include <string>
#include <vector>

#include "base/chance.h"
#include "base/value.h"

namespace RatTraits {

List ids(const Value& animal);
bool allowed_for_sex(const std::string& id, const std::string& sex);
List for_sex(const Value& traits, const std::string& sex);
bool has(const Value& animal, const std::string& id);
double multiplier(const Value& animal, const std::string& key);
bool compatible(const Value& selected, const std::string& id, const std::string& sex = "");
bool valid(const Value& traits, const std::string& sex = "");
void draw_from(List& selected, const std::vector<std::string>& candidates, Random& random,
               const std::string& sex = "");
List inherit(const Value& father, const Value& mother, Random& random, const std::string& sex = "");
List random_traits(Random& random, Int count = -1, const std::string& sex = "");
std::string names(const Value& animal);
double meat_ratio(const Value& animal);

}  // namespace RatTraits
