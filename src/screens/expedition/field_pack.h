// What the player has with him, looked at from a room of the place: his hands, his bag and, if he drives,
// what lies in the vehicle.
#pragma once

#include "engine/containers.h"

class CombatBackpack;
class ExplorationPanel;
class FieldModal;
class HuntingPack;
class IllustratedGrid;

class FieldPack : public Node {
public:
    explicit FieldPack(ExplorationPanel& panel) : Node("FieldPack"), _panel(panel) {}

    void open(bool cargo = false);
    void close();
    void refresh();                         // while it is open
    void tell(const std::string& refusal);  // of what was done with his things, or ""
    bool is_open() const { return _pack.get() != nullptr; }

private:
    void _add_tabs(Column& rows, bool cargo);
    void _add_supplies(Column& rows, bool hunts);
    void _add_bag(Column& rows);
    void _add_cargo(Column& rows);
    void _show_extras();
    void _do(const char* action, const Value& argument);

    ExplorationPanel& _panel;
    Weak<FieldModal> _pack;
    Weak<CombatBackpack> _bag;  // one of the three is there
    Weak<HuntingPack> _hunt;
    Weak<IllustratedGrid> _cargo;
};
