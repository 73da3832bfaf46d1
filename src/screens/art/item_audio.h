// What the player hears when touching a thing: glass clinks, paper rustles, a rat squeaks.
//
//     ItemAudio::feedback(*this, item, "take");
#pragma once

#include <array>
#include <string>
#include <unordered_map>

#include "base/value.h"
#include "engine/node.h"
#include "engine/sound.h"

class ItemAudio : public Node {
public:
    // "tap", "take" or "trade"; "put" is silent. The item may be just {kind}. False when there is nothing to
    // hear, also because it would come too soon after the last sound.
    static bool feedback(const Node& host, const Value& item, const std::string& action);

    ItemAudio() : Node("ItemInteractionAudio") {}
    bool play_item(const Value& item, const std::string& action);
    const Voice& latest() const { return _voices[_latest].voice; }

    void notice(Notice notice) override;
    void left() override { _stop(); }

private:
    struct Speaking {
        Voice voice;
        std::string family;
    };
    void _play(const Sound& sound, float level, const std::string& family);
    void _stop(const std::string& family = "");  // "": all

    std::array<Speaking, 4> _voices;
    std::size_t _latest = _voices.size() - 1;
    std::unordered_map<std::string, Int> _heard;  // how often, by family and action
    double _last = -1, _last_animal = -1;         // in seconds of the clock
};
