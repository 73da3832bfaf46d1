// How one control looks: its own entries first, then those of the themes around it, then the standard ones.
//
//     name.style->color = 0xd9b679;                         // one entry; the control sees to the rest
//     name.style = {.font = Font{14}, .color = 0xd9b679};   // these and no others
//     canvas.text(text, at, style[&LabelLook::color]);      // what holds, for a control that draws itself
#pragma once

#include "engine/control.h"

template <class Look>
class Style {
public:
    Style(Control& control, Look Theme::* kind) : _control(control), _kind(kind) {}

    Look* operator->() {
        _control.measure_again();
        if (!_own) _own = std::make_unique<Look>();
        return _own.get();
    }
    Look& operator*() { return *operator->(); }
    Style& operator=(Look own) {
        **this = std::move(own);
        return *this;
    }

    template <class T>
    const T& operator[](std::optional<T> Look::* entry) const {
        if (_own && (*_own).*entry) return *((*_own).*entry);
        for (const Node* at = &_control; at; at = at->parent()) {
            const Control* control = at->as_control();
            const Theme* theme = control ? control->theme() : nullptr;
            if (theme && (theme->*_kind).*entry) return *((theme->*_kind).*entry);
        }
        return *((Theme::standard().*_kind).*entry);
    }

    // For a special kind of control, such as a button that opens a menu.
    void use(Look Theme::* kind) { _kind = kind; }
    Look Theme::* kind() const { return _kind; }
    template <class T>
    bool has_own(std::optional<T> Look::* entry) const {
        return _own && (*_own).*entry;
    }

private:
    Control& _control;
    Look Theme::* _kind;
    std::unique_ptr<Look> _own;  // most have none
};
