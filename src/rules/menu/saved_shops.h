// The shops on the disk: which there are, which can be played, and which is offered to go on with. Each is
// known by its prefix, the path of its saves without their endings.
//
// It remembers the shop that it was asked about last: as long as its files stay the same, they aren't taken
// apart and checked again.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rules/day/save_store.h"

class GamePreferences;

class SavedShops {
public:
    // All that weren't settled, in the order in which they were opened. Nothing when the folder or the ledger
    // can't be read at the moment: that is no empty list.
    static std::optional<std::vector<std::string>> saves();

    // The newest save of a shop that can be played, as it was stored, or nothing.
    SaveSnapshot valid_save(const std::string& prefix);
    std::string problem(const std::string& prefix);  // why there is none, for the player, or ""
    // Where such a save stands: its day, or that its lease is lost.
    static std::string standing(const Value& save);

    static std::string last_played(const GamePreferences& preferences);  // its prefix

    // The one that was played last or, when it can't be read, the first that can.
    struct Candidate {
        std::string prefix;
        Value save;  // nothing: no shop can be played
    };
    Candidate to_continue(const GamePreferences& preferences);
    // Why the player may miss it, or any of his shops, or "".
    std::string trouble(const GamePreferences& preferences);
    static void remember(GamePreferences& preferences, const std::string& prefix);  // as the last one played

    // With all that was read of a shop: a game goes on with it, and brings it back.
    SaveStore& store(const std::string& prefix);

private:
    std::optional<SaveStore> _last;
};
