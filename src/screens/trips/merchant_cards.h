// What the map opens about merchants: the way to one, the list of them all, and the way home from wherever he
// is without an outing. Whoever stands in a merchant's store already sees that (merchant_store.h).
#pragma once

#include <string>

class ExplorationMap;
class ExplorationPanel;

namespace MerchantCards {

void open(ExplorationPanel& panel, const std::string& merchant);
void open_way_home(ExplorationPanel& panel);
void open_list(ExplorationPanel& panel, ExplorationMap& map);

}  // namespace MerchantCards
