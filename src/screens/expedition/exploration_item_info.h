// A card about a thing that the player carries or has found while he is out, and what he can do with it.
//
//     auto& card = panel.add<ExplorationItemInfo>(cycle.state, find, {{"收取", [&] { … }}});
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/scene.h"

class GameState;

class ExplorationItemInfo : public Layer {
public:
    struct Action {
        std::string caption;
        std::function<void()> run;  // once the card has closed
        std::string refusal;        // why it can't be done now
    };
    // The item is a record or a find, and may be gone when the card is still read. A remark follows what
    // there is to say of it.
    ExplorationItemInfo(const GameState& state, const Value& item, const std::vector<Action>& actions,
                        const std::string& remark = "");

    bool back() override;

protected:
    void draw(Canvas& canvas) override;
};
