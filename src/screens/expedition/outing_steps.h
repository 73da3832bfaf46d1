// Whatever the player decides outside the shop goes this way: the road that belongs to it, the action, and
// what is to be seen of it. It also lets the time of a fight run, ten times a second, and keeps it standing
// still when that can't be saved.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"
#include "engine/node.h"

class ExplorationPanel;

class OutingSteps : public Node {
public:
    explicit OutingSteps(ExplorationPanel& panel);

    using Answer = std::function<void(const std::string& refusal)>;
    void dispatch(const std::string& action, const Value& argument, Answer then);

    // Asks first. Nothing happens if the outing, the hour or the player's strength have changed meanwhile.
    void request(const std::string& question, std::function<void()> accepted, const std::string& title);
    bool is_asking() const;

    bool halted = false;  // a fight stands still until this succeeds
    void retry();

    void process(double seconds) override;

private:
    struct Before;
    Before _remember(const std::string& action) const;
    Routine _carry_out(std::string action, Value argument, Answer then);
    Routine _set_out(Value trip, bool& arrived);
    Routine _go_home(bool& arrived);
    Routine _walk_on(bool& arrived);
    void _tell(const std::string& action, const Value& argument, const std::string& refusal,
               const Before& before);
    void _tell_of(const std::string& place);
    Routine _show(std::string action, Before before);
    void _finish(const std::string& action, const Before& before);
    void _show_reward(const std::string& kind);
    void _tick();

    ExplorationPanel& _panel;
    Weak<Control> _reward;
    double _since_tick = 0;
    struct {
        std::string action;
        Value argument;
    } _failed;
};
