// The shop explained at a glance: the game stands still, each control has its caption, and on the floor stand
// six facilities with what they are for. Open windows step aside. A tap anywhere closes it.
#pragma once

#include <optional>
#include <string>

#include "engine/scene.h"

class Highlights;
class ShopFront;

class ShopHelpSheet : public Layer {
public:
    explicit ShopHelpSheet(ShopFront& front);

    void open();
    void close();

    void pointer(PointerEvent& event) override;
    bool key(const KeyEvent& event) override;
    bool back() override;

private:
    void _show_windows(bool shown);
    void _explain_controls();
    void _show_equipment();
    void _write(const std::string& caption, Rect place, float font_size, const std::string& name = "");

    ShopFront& _front;
    Highlights* _board;  // as large as the shop's canvas, and over it
    std::optional<PauseHold> _pause;
};
