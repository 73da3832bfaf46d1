// A short scene that the player watches before what he did goes on: a way across the map, a search, a walk.
// It stands still while he looks elsewhere, and it always ends, once:
//
//     auto& walk = add<ExplorationWalk>(page);
//     const bool arrived = co_await heard(walk.completed);   // false: it was hidden or taken away
//     walk.free();
#pragma once

#include <string>

#include "engine/control.h"

class Interlude : public Control {
public:
    Signal<bool> completed;
    void skip();  // to its end

    void entered() override { processing = true; }
    void process(double seconds) override;
    void notice(Notice notice) override;
    void left() override { _end(false); }

protected:
    Interlude(std::string name, double seconds);

    virtual void play(double seconds, double share) = 0;  // how it looks so far; the share goes from 0 to 1
    virtual void hold(bool /*holds*/) {}                  // it stands still, or goes on
    virtual void ended() {}                               // leaves everything as it was before

private:
    void _end(bool whole);

    double _duration, _passed = 0;
    bool _running = true, _held = false;
};
