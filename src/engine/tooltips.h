// Says what a thing is, or why it can't be used, to a mouse that rests on it and to a finger that stays on
// it. Such a finger has read and presses nothing when it lets go. One of these in the tree serves everything.
#pragma once

#include "engine/containers.h"
#include "engine/label.h"
#include "engine/scene.h"

class Tooltips : public Layer {
public:
    explicit Tooltips(std::string name = "Tooltips");

    void first_look(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    Routine _explain(Point place, PointerKind kind);
    Routine _leave();
    void _show(const std::string& text, Point place, PointerKind kind);
    void _hide();
    bool _shows() const { return _bubble.visible(); }

    Panel& _bubble;
    Label& _text;
    Running _running;
    Point _began;
    bool _finger_down = false;
};
