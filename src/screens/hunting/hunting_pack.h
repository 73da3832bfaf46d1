// The pack of a hunter, opened in the wood: with what he shoots, and his bag.
#pragma once

#include "screens/kit/smooth_scroll.h"

class Column;
class ExplorationPanel;
class IllustratedGrid;

class HuntingPack : public SmoothScroll {
public:
    explicit HuntingPack(ExplorationPanel& panel);
    void refresh();  // after every change

private:
    void _add_weapon(const Value& item);
    void _do(const char* action, const Value& argument = {});

    ExplorationPanel& _panel;
    Column* _weapons;
    IllustratedGrid* _bag;
};
