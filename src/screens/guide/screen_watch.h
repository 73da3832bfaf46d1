// Looks ten times a second whether anything that the player sees has changed, for whoever follows him about
// the screen. Nothing is worked out in between, and an idle screen stays idle.
#pragma once

#include "engine/node.h"

class ScreenWatch : public Node {
public:
    static constexpr double BEAT = 0.1;  // seconds

    ScreenWatch() : Node("ScreenWatch") {}

    void watch(bool on);
    Signal<bool> beat;  // whether something has changed since the last one
    void pulse();       // draws anew, which doesn't count as a change

private:
    Int _seen = -1;
    Running _watching;
};
