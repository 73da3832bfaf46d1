// Whoever comes home with finds or new goods in his bag is asked first whether they go into his boxes at
// once.
#pragma once

#include <functional>

class ExplorationPanel;
class Node;

namespace StorageQuestion {

// Where there is nothing to ask, the answer is yes. It says so if his vehicle is unloaded in any case.
void ask(Node& asker, const ExplorationPanel& panel, bool unloads_vehicle,
         const std::function<void(bool stores)>& answered);

}  // namespace StorageQuestion
