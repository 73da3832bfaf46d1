// Ordinary goods that a place yields or a neighbour asks for. Callers pick by position, so the order counts.
#pragma once

#include <string>
#include <vector>

namespace EverydayGoods {

const std::vector<std::string>& pool(const std::string& name);
const std::vector<std::string>& loot_ids();  // food, household goods, medicine and treats, each once, by name

}  // namespace EverydayGoods
