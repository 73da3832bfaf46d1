// A whole number between two ends, typed or stepped up and down. What is typed counts with every digit,
// brought back between the ends, so that a price beside it is never behind.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"

class NumberField : public Row {
public:
    NumberField(Int least, Int most, std::string name = "");
    void set_range(Int least, Int most);
    void set_unit(std::string unit);  // behind the number, as in "4 件"
    void show_steps(bool shown);      // unless the screen has buttons of its own for them

    Int value() const { return _value; }
    void set_value(Int value);  // tells nobody
    Signal<Int> changed;        // by the player

private:
    class Digits;
    Button& _add_step(const char* step, const char* caption, Int by);
    Routine _repeat(Int by);
    void _change(Int value);
    std::string _with_unit(Int value) const;
    Int _between(Int value) const;
    void _write();
    void _limit_steps();

    Int _least, _most, _value;
    std::string _unit;
    Button& _less;
    Digits& _digits;
    Button& _more;
    Running _repeating;
    bool _repeated = false;
};
