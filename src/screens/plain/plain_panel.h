// The tables of the plain shop. A row is a button: when it is there and what it says, and the one rule that
// it calls. A panel is such a table with a text above it.
//
//     {"ToggleLock",
//      [](const PlainShop&, const Asked& it) { return when(!is_kept(it.thing), "留用"); },
//      [](PlainShop& shop, const Asked& it) { shop.change("", [&](DayCycle& copy) { … }); }},
#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"

class PlainShop;

// What a row is asked about: the thing or the facility that its panel shows, and one of the row's choices.
struct Asked {
    Value thing, choice;
    Int uid() const { return thing["uid"].whole(); }
};

struct PlainRow {
    const char* name;                                                // of the button, before that of a choice
    std::string (*caption)(const PlainShop& shop, const Asked& it);  // "" while it isn't offered
    void (*press)(PlainShop& shop, const Asked& it);
    std::string (*obstacle)(const PlainShop& shop, const Asked& it) = nullptr;  // why not now, or ""
    List (*choices)(const PlainShop& shop, const Value& thing) = nullptr;       // a button for each
};

struct PlainPanel {
    std::string (*text)(const PlainShop& shop, const Value& thing) = nullptr;
    std::span<const PlainRow> rows;
};

inline std::string when(bool offered, std::string caption) { return offered ? std::move(caption) : ""; }
inline std::string ticked(std::string caption, bool chosen) {
    return std::move(caption) + (chosen ? " ✓" : "");
}

// Shows a panel. Its buttons are built anew only when others are offered, so that a finger on one of them
// still presses it.
class PlainPanelView : public Column {
public:
    PlainPanelView(PlainShop& shop, std::string name);
    void show(const PlainPanel* panel, const Value& thing = {});  // null: it is hidden

private:
    struct Offer {
        std::string name, caption;
        const PlainRow* row;
        Asked it;
    };
    std::vector<Offer> _find_offers(const PlainPanel& panel, const Value& thing) const;
    void _build(const std::vector<Offer>& offers);

    PlainShop& _shop;
    std::vector<Offer> _offers;
    Label* _text;
    Flow* _buttons;
};
