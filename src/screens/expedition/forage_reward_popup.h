// A single thing that the player has just been given, in the light of its quality. A tap anywhere puts it
// away, once he has had time to see it.
#pragma once

#include "base/value.h"
#include "engine/label.h"
#include "engine/scene.h"

class ForageRewardPopup : public Layer {
public:
    ForageRewardPopup(const std::string& kind, Int quantity, const Dict& properties = {});
    Signal<> dismissed;

    // Whoever gives it may say so in his own words.
    Label& heading() { return *_heading; }
    Label& hint() { return *_hint; }

    void entered() override;
    void process(double seconds) override;
    void pointer(PointerEvent& event) override;
    bool key(const KeyEvent& event) override;
    bool back() override;

protected:
    void draw(Canvas& canvas) override;

private:
    Label& _add_line(Control& column, const std::string& text, float size, Color color);
    void _dismiss();

    Color _light;  // of its quality
    Label *_heading, *_name, *_hint;
    Control *_card, *_icon;
    double _age = 0;
};
