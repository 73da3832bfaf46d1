#include "engine/routine.h"

#include "engine/node.h"

namespace detail {

Run::Run(Node& node, Routine routine) : owner(&node), whole(std::move(routine)), at(whole._handle) {
    whole._handle.promise().run = this;
}

void Run::resume() {
    auto alive = shared_from_this();
    wakes_in = -1;
    running = true;
    auto part = at;
    at = nullptr;
    part.resume();
    running = false;
    if (!active) end();
}

void Run::end() {
    active = false;
    if (running) return;  // it will come here again when it waits
    auto alive = shared_from_this();
    if (owner) std::erase_if(owner->_runs, [this](const auto& run) { return run.get() == this; });
    auto waiters = std::exchange(waiting, {});
    {
        Routine ended = std::move(whole);
    }  // releases what it held, before those who waited for it do
    for (const auto& waiter : waiters) {
        if (auto run = waiter.lock(); run && run->active) run->end();
    }
}

void Run::finished() {
    for (const auto& waiter : std::exchange(waiting, {})) {
        if (auto run = waiter.lock()) run->wakes_in = 0;
    }
    active = false;
}

}  // namespace detail

std::coroutine_handle<> Routine::promise_type::End::await_suspend(Handle ended) noexcept {
    if (ended.promise().whole) return ended.promise().whole;
    ended.promise().run->finished();
    return std::noop_coroutine();
}

bool Running::active() const { return _run && _run->active; }

void Running::stop() {
    if (active()) _run->end();
}

void next_frame::await_suspend(Routine::Handle routine) {
    run = routine.promise().run;
    run->at = routine;
    run->wakes_in = 0;
}

void seconds::await_suspend(Routine::Handle routine) {
    detail::Run* run = routine.promise().run;
    run->at = routine;
    run->wakes_in = duration;
}
