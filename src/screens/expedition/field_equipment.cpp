#include "screens/expedition/field_equipment.h"

#include "rules/expedition/exploration.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_item_info.h"
#include "screens/expedition/exploration_panel.h"

void FieldEquipment::_show(const Value& item) {
    close();
    _card =
        _panel.add<ExplorationItemInfo>(_panel.game.state, item, std::vector<ExplorationItemInfo::Action>{});
}

void FieldEquipment::inspect_find(Int index) { _show(_panel.outing.record["pending"][index]); }
void FieldEquipment::inspect_item(Int uid) { _show(_panel.game.state.item(uid)); }

void FieldEquipment::add_actions(Column& /*list*/) {}

void FieldEquipment::close() {
    if (_card) _card->free();
}
