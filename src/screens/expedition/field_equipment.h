// The cards of things outside the shop: what lies on the ground, what the player carries, wears or holds, and
// what he can do with it. Also repairs on the way.
#pragma once

#include <functional>
#include <vector>

#include "base/value.h"
#include "engine/containers.h"
#include "screens/expedition/exploration_item_info.h"

class ExplorationPanel;

class FieldEquipment : public Node {
public:
    explicit FieldEquipment(ExplorationPanel& panel) : Node("FieldEquipment"), _panel(panel) {}

    static constexpr const char* LOAD_ALL = "预装背包枪械与弩";

    void inspect_find(Int index);
    void inspect_item(Int uid);      // that he has with him
    void add_actions(Column& list);  // below the things in his bag
    void close();

private:
    using Action = ExplorationItemInfo::Action;
    void _show(const Value& item, const std::vector<Action>& actions, const std::string& remark = "");
    void _do(const std::string& action, const Value& argument, std::function<void()> then = nullptr);

    bool _has_with_him(const Value& item) const;
    bool _is_in_cargo(const Value& item) const;
    std::vector<Action> _uses(const Value& item);
    Action _meal(Int food);
    void _open_rod(Int uid);
    void _inspect_held(Int uid);
    void _choose_kit(Int target);
    void _choose_target(Int kit);

    ExplorationPanel& _panel;
    Weak<Node> _card;
};
