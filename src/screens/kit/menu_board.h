// The framed board that the menu is written on: a title, beside it the way out, and below them what there is
// to read and to press.
#pragma once

#include <functional>
#include <string>

#include "engine/containers.h"
#include "screens/kit/facility_button_style.h"

class Label;

class MenuBoard : public Panel {
public:
    // "×" closes the board, "‹" leads to where the player came from.
    struct WayOut {
        const char *caption, *name;
        FacilityButtonStyle::Role role;
        std::function<void()> go;
    };
    MenuBoard(const std::string& title, const WayOut& way, std::string name);

    static constexpr Color TEXT = 0xefdfba;
    Column& rows() { return *_rows; }
    Label& title() { return *_title; }
    Button& way_out() { return *_way_out; }

    static Label& add_text(Control& parent, const std::string& text, float font_size = 17,
                           const std::string& name = "");

private:
    Column* _rows;
    Label* _title;
    Button* _way_out;
};
