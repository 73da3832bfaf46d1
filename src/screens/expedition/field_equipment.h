// The cards of things outside the shop: what lies on the ground, what the player carries, wears or holds, and
// what he can do with it.
#pragma once

#include "base/value.h"
#include "engine/containers.h"

class ExplorationPanel;

class FieldEquipment : public Node {
public:
    explicit FieldEquipment(ExplorationPanel& panel) : Node("FieldEquipment"), _panel(panel) {}

    void inspect_find(Int index);
    void inspect_item(Int uid);      // that he has with him
    void add_actions(Column& list);  // below the things in his bag
    void close();

private:
    void _show(const Value& item);

    ExplorationPanel& _panel;
    Weak<Node> _card;
};
