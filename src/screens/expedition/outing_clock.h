// Time out there, which is saved as it runs: that of a fight, a drive, a hunt. Its steps are actions like any
// other, tried and written on a thread, one after the other.
//
//     if (panel.clock.run("tick", 1)) …                    // a page, as often as its time goes on
//     panel.clock.follow({"eat", food, nullptr});          // what he does, without holding up the picture
//
// A stretch that can't be saved halts it, until he tries again.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/node.h"

class ExplorationPanel;

// An action of explore_action. `then` hears its refusal, or "".
struct OutingStep {
    std::string action;
    Value argument;
    std::function<void(const std::string& refusal)> then;
    std::function<bool()> still_counts = nullptr;  // asked when it is its turn; if not, it falls away
};

class OutingClock : public Node {
public:
    explicit OutingClock(ExplorationPanel& panel);

    // The next stretch of time. False: it stands still, or the last one is still being written. Then a fight
    // gets slower; whoever mustn't asks the next time for all that he has missed.
    // A refusal halts it, unless `goes_on` hears it and says that this is no reason to.
    using GoesOn = std::function<bool(const std::string& refusal)>;
    bool run(const std::string& action, const Value& argument, const GoesOn& goes_on = nullptr);
    bool stands_still() const;  // the player is asked, watches, reads or looks elsewhere; or it has halted

    // Comes right after the stretch that is being written, or whatever else keeps the game busy. Of those
    // that wait, only the last of each action counts, and is answered.
    void follow(OutingStep step);
    bool is_followed() const { return !_waiting.empty(); }
    void finish();  // at once, with all that waits

    bool halted() const { return _halted; }
    // The step is then tried again. What waited falls away, and hears the refusal.
    void halt(OutingStep step, const std::string& refusal);
    void retry();
    void reset();  // something has been saved again

private:
    void _start(const OutingStep& step, const GoesOn& goes_on);
    void _settle(const OutingStep& step, const GoesOn& goes_on, const std::string& refusal);
    void _go_on();

    ExplorationPanel& _panel;
    std::vector<OutingStep> _waiting;
    bool _halted = false;
    OutingStep _failed;
};
