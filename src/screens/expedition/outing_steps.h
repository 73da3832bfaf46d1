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
    struct Step;
    static const Step STEPS[];
    static Step _step(const std::string& action);
    Before _remember() const;
    bool _catch_up();
    Routine _carry_out(std::string action, Value argument, Answer then);

    Routine _set_out(Value trip, bool& arrived);
    Routine _walk_on(Value, bool& arrived);
    Routine _go_home(Value, bool& arrived);

    void _tell_of_goods(const Before&);
    void _tell_of_place(const Before& before);
    Routine _rummage(Before before);
    Routine _show(const Step& step, Before before);
    void _look_around(const Before&);
    void _show_finds(const Before&);
    void _show_reward(const Before& before);
    void _enter_shop(const Before&);

    ExplorationPanel& _panel;
    Weak<Control> _reward;
};
