// A window without a display, with a player who touches, types and waits. Time passes only when he waits.
#pragma once

#include <gtest/gtest.h>

#include "base/outside.h"
#include "base/workers.h"
#include "engine/scene.h"

struct Player : testing::Test {
    using enum PointerPhase;
    using enum PointerKind;
    using Key = KeyEvent::Key;

    Scene scene{{480, 860}};
    Control& root = scene.root();
    std::string log;

    Player() {
        Outside::drive(1);
        Job::always_wait(true);
    }
    ~Player() override {
        Outside::stop_driving();
        Job::always_wait(false);
    }

    void touch(PointerPhase phase, Point at, int index = 0, PointerKind kind = finger) {
        PointerEvent event;
        event.kind = kind;
        event.phase = phase;
        event.window = at;
        event.index = index;
        scene.pointer(event);
    }
    // For more of them than one.
    struct Hand {
        int index;
        PointerKind kind;
        bool down = false;
        Point at;
    };
    void touch(PointerPhase phase, const Hand& hand) { touch(phase, hand.at, hand.index, hand.kind); }
    void tap(Point at) {
        touch(pressed, at);
        touch(released, at);
    }
    void tap(const Control& control) { tap(control.window_rect().center()); }
    // In steps of a frame, as a finger does it. It lifts where it arrives.
    void swipe(Point from, Point way, double time = 0.1) {
        constexpr int STEPS = 6;
        touch(pressed, from);
        for (int step = 1; step <= STEPS; ++step) {
            wait(time / STEPS);
            touch(moved, from + way * (static_cast<float>(step) / STEPS));
        }
        touch(released, from + way);
    }
    void press_key(Key key, const std::string& letter = "", bool shift = false) {
        scene.key({.key = key, .shift = shift, .control = !letter.empty(), .letter = letter});
    }
    void wait(double time) {
        for (constexpr double FRAME = 1 / 60.0; time > 1e-9; time -= FRAME) {
            Outside::pass_time(std::min(time, FRAME));
            scene.frame(std::min(time, FRAME));
        }
    }
    std::string heard() { return std::exchange(log, ""); }
};
