// What the shop remembers of all guidance, and the one way to change it from a screen: first on the disk,
// then in the living shop. While the device still takes in the last save, as after the tap that he is guided
// through, it follows that one instead, and he needn't wait. A change that the disk refuses is tried again
// every few seconds, as long as the record is still the one that it was made from.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/node.h"

class Main;

class GuideRecord : public Node {
public:
    explicit GuideRecord(Main& game) : Node("GuideRecord"), _game(game) {}

    Value now() const;               // nothing in a shop that was never guided
    bool change(const Value& next);  // false: all is as it was

    const std::string& problem() const { return _problem; }  // of the change that waits; "" when none does
    void try_again();                                        // at once
    Signal<> refused;                                        // by the disk, each time

    bool has_offered_fishing = false;  // since the game was started: see HanGuide

private:
    std::string _write(const Value& next);

    Main& _game;
    std::string _problem;
    Value _waiting, _made_from;
    Running _retry;
};
