// What is special about an animal, a seed, a harvest or a weapon: a row of badges. Touching one tells what it
// means.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"

class TraitBadges : public Row {
public:
    // The view is the screen over which the explanation opens.
    static TraitBadges& attach(Control& parent, Control& view, const Value& item);
    TraitBadges(Control& view, const Value& item);

    struct Entry {
        std::string id, title, text;
        std::string tone;  // "good", "blue", "gold", "mixed" or "bad"
    };
    const std::vector<Entry>& entries() const { return _entries; }

    void show_detail(Int index);
    void dismiss();
    Int selected() const { return _selected; }  // whose explanation is open; -1: none

    void first_look(PointerEvent& event) override;
    void notice(Notice notice) override;
    void left() override;

private:
    void _place_detail();

    Weak<Control> _view, _detail;
    std::vector<Entry> _entries;
    Int _selected = -1;
};
