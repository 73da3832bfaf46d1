// What the fisherman's own rod can do. Every few seconds of a fight it asks for a movement of the thumb on
// the reel: to the right, to the left, or up and held there. Whoever makes it in time has the fish a tenth
// nearer, and as long as it asks and praises, the fish gains nothing.
#pragma once

#include "base/value.h"

class Fight;

class DirectionSkill {
public:
    enum class Way { right, left, up };
    static constexpr double CUE_SECONDS = 0.6;

    void begin(const std::string& place);  // waits for its first cue; the order of ways goes on from before
    void advance(double seconds, Fight& fight);  // before the fight itself

    // How far the thumb has moved since it came down on the reel, in units of the canvas; nothing once it is
    // up.
    void pull(Point by, Fight& fight);
    void let_go() { _pulled = {}; }

    bool is_sheltering() const { return _is_showing() || _was_showing; }

    // What the player sees: nothing while it waits.
    bool is_asking() const { return _stage == Stage::asking; }
    bool is_praising() const { return _stage == Stage::praising; }
    Way way() const { return _way; }
    double remaining() const { return is_asking() ? _left : 0; }  // seconds to answer
    double lifted() const;                                        // the share of the lift that is done

private:
    enum class Stage { waiting, asking, praising, resting };
    bool _is_showing() const { return is_asking() || is_praising(); }
    void _enter(Stage stage, double seconds = 0);
    void _ask();
    void _wait_for_answer(double seconds, Fight& fight);
    void _succeed(Fight& fight);

    Stage _stage = Stage::waiting;
    double _left = 0;   // of this stage
    double _since = 0;  // the last cue began, or the fight
    double _interval = 0;
    double _held_up = 0;
    bool _was_showing = false;  // when this step began
    Int _cues = 0;              // so far
    Way _way = Way::right;
    Point _pulled;
};
