// Things that take time, written in the order in which they happen:
//
//     Routine Stage::walk_in(Person& person) {
//         busy = true;
//         co_await person.run(person.walk_to(counter));   // somebody else's routine
//         co_await seconds(1.8);
//         co_await heard(bell.rung);
//     }
//     run(walk_in(person));
//
// A routine belongs to the node that runs it and ends with it; whoever waits for it ends too. Ending destroys
// what it holds, so what must be released (a pause, a busy mark) is held by an object of the routine.
#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <optional>
#include <tuple>
#include <vector>

#include "base/signal.h"

class Node;

namespace detail {
struct Run;
}

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : _handle(handle) {}
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    // Waiting for a routine directly makes it a part of this one.
    struct Part;
    Part operator co_await() &&;

private:
    friend struct detail::Run;
    Handle _handle;
};

// What a node has started. May be kept to stop it or to wait for it, or be dropped.
class Running {
public:
    Running() = default;
    explicit Running(std::shared_ptr<detail::Run> run) : _run(std::move(run)) {}
    bool active() const;
    void stop();  // leaves everything where it stands

    struct Wait;
    Wait operator co_await() const;

private:
    std::shared_ptr<detail::Run> _run;
};

namespace detail {

// One started routine with all its parts.
struct Run : std::enable_shared_from_this<Run> {
    Run(Node& node, Routine routine);

    void resume();  // goes on from where it waits
    void end();     // destroys it, or lets it end itself when it is just running
    void finished();

    Node* owner;
    Routine whole;
    std::coroutine_handle<> at;  // the part that waits
    double wakes_in = -1;        // seconds; -1: somebody else wakes it
    double frame = 0;            // seconds of the frame that woke it
    bool active = true, running = false;
    std::vector<std::weak_ptr<Run>> waiting;  // for its end
};

}  // namespace detail

struct Routine::promise_type {
    detail::Run* run = nullptr;
    std::coroutine_handle<promise_type> whole;  // of which it is a part

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct End {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept;
        void await_resume() noexcept {}
    };
    End final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { std::terminate(); }
};

struct Routine::Part {
    Handle handle;
    bool await_ready() { return false; }
    std::coroutine_handle<> await_suspend(Handle whole) {
        handle.promise().run = whole.promise().run;
        handle.promise().whole = whole;
        return handle;
    }
    void await_resume() {}
};
inline Routine::Part Routine::operator co_await() && { return {_handle}; }

struct Running::Wait {
    std::shared_ptr<detail::Run> run;
    bool await_ready() { return !run || !run->active; }
    void await_suspend(Routine::Handle routine) {
        routine.promise().run->at = routine;
        run->waiting.push_back(routine.promise().run->weak_from_this());
    }
    void await_resume() {}
};
inline Running::Wait Running::operator co_await() const { return {_run}; }

// co_await next_frame() gives the seconds that the frame took.
struct next_frame {
    detail::Run* run = nullptr;
    bool await_ready() { return false; }
    void await_suspend(Routine::Handle routine);
    double await_resume() { return run->frame; }
};

struct seconds {
    double duration;
    explicit seconds(double s) : duration(s) {}
    bool await_ready() { return duration <= 0; }
    void await_suspend(Routine::Handle routine);
    void await_resume() {}
};

namespace detail {

// Lies with the signal. When that goes untold, nobody could wake the routine any more: it ends, too.
struct Wait {
    std::weak_ptr<Run> run;
    ~Wait() {
        if (auto waits = run.lock(); waits && waits->active) waits->end();
    }
};

}  // namespace detail

// Waits until the signal is told once, and gives what it was told: `bool yes = co_await heard(answered);`
// Ends when the signal's owner goes without telling.
template <class... Args>
struct heard {
    Signal<Args...>& signal;
    Listening listening;
    std::optional<std::tuple<std::decay_t<Args>...>> told;
    explicit heard(Signal<Args...>& s) : signal(s) {}
    heard(heard&&) = default;
    bool await_ready() { return false; }
    void await_suspend(Routine::Handle routine) {
        routine.promise().run->at = routine;
        auto wait = std::make_shared<detail::Wait>(routine.promise().run->weak_from_this());
        listening = signal.listen([this, wait](Args... args) {
            listening.stop();
            told.emplace(std::move(args)...);
            if (auto run = std::exchange(wait->run, {}).lock()) run->wakes_in = 0;
        });
    }
    auto await_resume() {
        if constexpr (sizeof...(Args) == 1) return std::get<0>(std::move(*told));
        if constexpr (sizeof...(Args) > 1) return std::move(*told);
    }
};
