#include "screens/expedition/storage_question.h"

#include <algorithm>

#include "rules/expedition/exploration.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/items/storage_rules.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"

// What he took along from home stays in the bag whatever he answers.
static bool brings_finds(const ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    return std::ranges::any_of(state.contents(state.inner_id(panel.bag_uid)), [&](const Value& thing) {
        return panel.outing.active() ? thing["state"].has("loot_day") ||
                                           FishingInventory::is_fresh_catch(thing, panel.outing.record)
                                     : StorageRules::kept_units(thing) < thing["quantity"].whole();
    });
}

void StorageQuestion::ask(Node& asker, const ExplorationPanel& panel, bool unloads_vehicle,
                          const std::function<void(bool stores)>& answered) {
    if (!brings_finds(panel)) return answered(true);
    auto& question = ExplorationConfirmation::ask(
        asker,
        {.name = "ReturnStoragePrompt",
         .title = "返回店铺",
         .text = unloads_vehicle ? "背包战利品是否快速入库？\n货箱会自动卸货，放不下的留在车里。"
                                 : "是否将本次带回的物品快速放入仓库？",
         .accept = "是",
         .cancel = "否",
         .advises = true},
        [answered] { answered(true); });
    question.can_be_put_away = true;
    asker.on(question.canceled, [answered] { answered(false); });
}
