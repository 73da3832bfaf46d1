// Whatever the player decides outside the shop goes this way: the road that belongs to it, the action, and
// what is to be seen of it.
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

private:
    struct Before;
    bool _catch_up();
    Before _remember(const std::string& action) const;
    Routine _carry_out(std::string action, Value argument, Answer then);
    Routine _set_out(Value trip, bool& arrived);
    Routine _go_home(bool& arrived);
    Routine _walk_on(bool& arrived);
    void _tell(const std::string& action, const std::string& refusal, const Before& before);
    void _tell_of(const std::string& place);
    Routine _show(std::string action, Before before);
    void _finish(const std::string& action, const Before& before);
    void _show_reward(const std::string& kind);

    ExplorationPanel& _panel;
    Weak<Control> _reward;
};
