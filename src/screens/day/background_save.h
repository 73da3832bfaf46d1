// An action that is tried, checked and written on a thread while the player looks on: a fight's ticks, a
// drive, a stepper that he presses again and again. Until it is over the game is busy. It becomes real on the
// main thread, between two frames.
//
//     auto heard = std::make_shared<List>();  // what the action leaves beside the world
//     game.background.start([heard](DayCycle& copy) { return tick(copy, *heard); },
//                           [page = Weak(this), heard](const std::string& refusal) { … });
//
// Whoever can't be told to wait calls `finish` first. Every `perform` does, and so do back and leaving.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "rules/day/day_cycle.h"

class Main;

class BackgroundSave {
public:
    explicit BackgroundSave(Main& game);
    ~BackgroundSave();

    // `operation` runs on the thread: it owns all that it uses, and a random stream is drawn beforehand.
    // `then` hears the refusal, or "", when the game can act again; it may start the next one. It isn't
    // called if the shop goes before that, though the action is saved. False: the system has no thread,
    // nothing will happen.
    bool start(DayCycle::Operation operation, std::function<void(const std::string& refusal)> then,
               DayCycle::Levels levels = DayCycle::Levels::silent);

    bool pending() const { return _work != nullptr; }
    void finish();  // at once, however long the disk takes, and whatever it makes follow

private:
    struct Work;
    void _bring_in();
    Main& _game;
    std::shared_ptr<Work> _work;
};
