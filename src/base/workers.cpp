#include "base/workers.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <system_error>
#include <thread>
#include <unistd.h>
#include <vector>

#include "base/outside.h"

struct Job::State {
    std::function<void()> work;
    std::atomic<bool> done = false;
    double not_before = 0;  // seconds of `Outside`, while somebody drives them
};

static std::atomic<bool> patient = false;
static std::atomic<double> least_seconds = 0;

namespace {

// A few threads that live as long as the program and take one job after the other. A forked copy of the
// program has none of them: nothing is begun there, and nobody waits for what was.
class Pool {
public:
    ~Pool() {
        {
            std::scoped_lock hold(_lock);
            _closing = true;
        }
        _news.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    bool add(std::function<void()> job) {
        if (getpid() != _process) return false;
        std::scoped_lock hold(_lock);
        if (_idle <= _waiting.size() && _threads.size() < MOST_THREADS) {
            try {
                _threads.emplace_back([this] { _run(); });
                ++_idle;
            } catch (const std::system_error&) {
                if (_threads.empty()) return false;
            }
        }
        _waiting.push_back(std::move(job));
        _news.notify_all();
        return true;
    }

    void wait(const std::atomic<bool>& done) {
        if (getpid() != _process) return;
        std::unique_lock hold(_lock);
        _news.wait(hold, [&] { return done.load(); });
    }

private:
    static constexpr std::size_t MOST_THREADS = 4;

    void _run() {
        std::unique_lock hold(_lock);
        while (true) {
            _news.wait(hold, [&] { return _closing || !_waiting.empty(); });
            if (_waiting.empty()) return;
            auto job = std::move(_waiting.front());
            _waiting.pop_front();
            --_idle;
            hold.unlock();
            job();
            job = nullptr;
            hold.lock();
            ++_idle;
            _news.notify_all();
        }
    }

    const pid_t _process = getpid();
    std::mutex _lock;
    std::condition_variable _news;
    std::deque<std::function<void()>> _waiting;
    std::vector<std::thread> _threads;
    std::size_t _idle = 0;
    bool _closing = false;
};

Pool& pool() {
    static Pool only;
    return only;
}

}  // namespace

Job::Job(std::function<void()> work) : _state(std::make_shared<State>()) {
    _state->work = std::move(work);
    bool added = pool().add([state = _state, begun = Outside::seconds(), least = least_seconds.load()] {
        Outside::begin_job(begun);
        if (least > 0) Outside::wait(least);
        state->work();
        state->work = nullptr;
        state->not_before = Outside::end_job();
        state->done = true;
    });
    if (!added) _state = nullptr;
}

Job& Job::operator=(Job&& other) {
    if (this == &other) return *this;
    _finish();
    _state = std::move(other._state);
    return *this;
}

Job::~Job() { _finish(); }

bool Job::done() const {
    if (patient) _finish();
    return _state && _state->done && Outside::seconds() >= _state->not_before;
}

void Job::wait() const {
    _finish();
    const double rest = _state ? _state->not_before - Outside::seconds() : 0;
    if (rest > 0) Outside::wait(rest);
}

void Job::_finish() const {
    if (_state && !_state->done) pool().wait(_state->done);
}

void Job::always_wait(bool wait) { patient = wait; }
void Job::always_take(double seconds) { least_seconds = seconds; }
