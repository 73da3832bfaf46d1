/*
 * Lets the player type a whole number or step it with two buttons, and keeps it between two ends.
 * Typed text reaches _count, while taps, held buttons and the arrow keys go through _change; both
 * clamp with _between, refresh the buttons and then emit changed if the value moved. The text may
 * differ from _value while the player writes, until _write replaces it.
 */
#include "engine/number_field.h"

#include <charconv>
#include <utility>

#include "base/text.h"
#include "engine/text_field.h"

static constexpr double REPEAT_AFTER_SECONDS = 0.4, REPEAT_SECONDS = 0.07;
static constexpr Int MOST_DIGITS = 15;

class NumberField::Digits : public TextField {
public:
    explicit Digits(NumberField& number) : TextField("", "Digits"), _number(number) {
        align = Align::center;
        most_characters = MOST_DIGITS;
        on(changed, [this] { _count(); });
    }

    // The first touch selects the old number, so that typing replaces it.
    void pointer(PointerEvent& event) override {
        if (event.phase == PointerPhase::pressed) _begins = !has_focus();
        // has_focus is asked before the base class handles the press, so _begins tells how things
        // stood before this touch.
        TextField::pointer(event);
        if (event.phase == PointerPhase::released && _begins) select_all();
    }
    bool key(const KeyEvent& event) override {
        Int by = event.key == KeyEvent::Key::up ? 1 : event.key == KeyEvent::Key::down ? -1 : 0;
        if (by == 0 || !event.pressed) return TextField::key(event);
        _number._change(_number._value + by);
        return true;
    }
    void focus_changed(bool has) override {
        // _write leaves the unit out under focus and adds it again afterwards, also replacing a
        // half-typed or empty text by the value.
        TextField::focus_changed(has);
        _number._write();
    }

protected:
    float least_text_width(const Font& font) const override {
        return std::ceil(font.width_of(_number._with_unit(_number._most)));
    }
    // Chinese input methods may write digits as wide as a character.
    std::string accepted(const std::string& written) const override {
        static constexpr std::string_view NARROW = "0123456789", WIDE = "０１２３４５６７８９";
        std::string digits;
        for (Int at = 0; at < length_of(written); ++at) {
            std::string sign = part_of(written, at, 1);
            // A wide digit takes three bytes, so "３" is found at byte 9 and 9 / 3 gives 3. A sign
            // in neither list gives a huge number and is dropped.
            std::size_t digit = std::min(NARROW.find(sign), WIDE.find(sign) / sign.size());
            if (digit < NARROW.size()) digits += NARROW[digit];
        }
        return digits;
    }

private:
    // His digits stay as he writes them, unless they are too many: where 10 is the least, "1" may become
    // "15".
    void _count() {
        Int typed = _number._value;  // when there is nothing
        // from_chars leaves typed alone if it finds no digits, so an emptied field keeps its
        // value.
        std::from_chars(text().data(), text().data() + text().size(), typed);
        const Int before = _number._value;
        _number._value = _number._between(typed);
        // With a range of 10 to 50, "1" counts as 10 but stays "1", while "99" counts as 50 and is
        // rewritten.
        if (typed > _number._most) _number._write();
        _number._limit_steps();
        if (_number._value != before) _number.changed(_number._value);
    }

    NumberField& _number;
    bool _begins = false;
};

// The children are added in the order in which the header declares the members, which puts the
// digits between the buttons.
NumberField::NumberField(Int least, Int most, std::string name)
    : Row(4, std::move(name)),
      _least(least),
      _most(most),
      _value(least),
      _less(_add_step("Less", "－", -1)),
      _digits(add<Digits>(*this)),
      _more(_add_step("More", "＋", 1)) {
    _digits.across = Fit::expand();
    _write();
    _limit_steps();
}

// A tap is one step; held down, it goes on by itself.
Button& NumberField::_add_step(const char* step, const char* caption, Int by) {
    auto& button = add<Button>(caption, step);
    on(button.held_down, [this, by] { _repeating = run(_repeat(by)); });
    on(button.let_go, [this] {
        // Cleared later, so that a press reported along with the release still finds _repeated set
        // and adds no extra step.
        _repeating.stop();
        later([this] { _repeated = false; });
    });
    on(button.pressed, [this, by] {
        if (!_repeated) _change(_value + by);
    });
    return button;
}

// Held for one second, a button makes nine steps, from 0.4 to 0.96 seconds. The loop ends only
// from outside, through _repeating.
Routine NumberField::_repeat(Int by) {
    co_await seconds(REPEAT_AFTER_SECONDS);
    while (true) {
        _repeated = true;
        _change(_value + by);
        co_await seconds(REPEAT_SECONDS);
    }
}

void NumberField::set_range(Int least, Int most) {
    _least = least;
    _most = most;
    // Clamps the old value to the new ends without emitting changed, and updates the buttons even
    // if the value stays.
    set_value(_value);
    _digits.measure_again();
}

void NumberField::set_unit(std::string unit) {
    _unit = std::move(unit);
    _write();
    _digits.measure_again();
}

void NumberField::show_steps(bool shown) {
    _less.set_visible(shown);
    _more.set_visible(shown);
}

// std::clamp needs ordered ends; if the most lies below the least, the least wins.
Int NumberField::_between(Int value) const { return std::clamp(value, _least, std::max(_least, _most)); }

// What says the same already stays as the player writes it.
void NumberField::set_value(Int value) {
    const Int before = std::exchange(_value, _between(value));
    if (_value != before) _write();
    _limit_steps();
}

void NumberField::_change(Int value) {
    Int before = _value;
    set_value(value);
    if (_value != before) changed(_value);
}

std::string NumberField::_with_unit(Int value) const {
    return std::to_string(value) + (_unit.empty() ? "" : " " + _unit);
}

void NumberField::_write() {
    _digits.set_text(_digits.has_focus() ? std::to_string(_value) : _with_unit(_value));
}

void NumberField::_limit_steps() {
    _less.set_enabled(_value > _least);
    _more.set_enabled(_value < _most);
}
