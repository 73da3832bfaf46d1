// Work beside the main thread: saving a battle while it goes on, decoding pictures. Started, asked every
// frame whether it is done, and waited for when its owner goes.
#pragma once

#include <functional>
#include <memory>

class Job {
public:
    Job() = default;
    explicit Job(std::function<void()> work);
    Job(Job&&) = default;
    Job& operator=(Job&& other);
    ~Job();

    bool started() const {
        return _state != nullptr;
    }  // false: the system gave no thread, nothing will happen
    bool done() const;  // what the work wrote may then be read
    void wait() const;

    // In tests and stories `done` waits, so that a run repeats exactly however busy the machine is.
    static void always_wait(bool wait);
    // In tests a slow disk: what begins from now on takes so long by the clock of `Outside`.
    static void always_take(double seconds);

private:
    void _finish() const;
    struct State;
    std::shared_ptr<State> _state;
};
