#include "base/outside.h"

#include <chrono>
#include <cstdlib>
#include <mutex>
#include <openssl/rand.h>
#include <thread>

#include "base/text.h"

namespace Outside {

struct Source {
    std::mutex lock;
    bool driven = false;
    double now = 0, wall = 0;  // while driven
    Random streams{0};         // while driven: the seeds of the streams handed out
};

static Source& source() {
    static Source only;
    return only;
}

struct OwnTime {
    double now;
    bool has_waited = false;
};
static thread_local std::optional<OwnTime> own_time;  // of a job

static const auto START = std::chrono::steady_clock::now();

static Int secret_number() {
    Int number = 0;
    if (RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number) != 1) std::abort();
    return number;
}

Int microseconds() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    if (s.driven) return to_whole((own_time ? own_time->now : s.now) * 1e6);
    return std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now() - START)
        .count();
}

double seconds() { return static_cast<double>(microseconds()) * 1e-6; }

static bool is_driven() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    return s.driven;
}

void wait(double seconds) {
    if (!is_driven()) return std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    if (!own_time) return pass_time(seconds);
    own_time->now += seconds;
    own_time->has_waited = true;
}

double unix_time() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    if (s.driven) return s.wall;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

Random chance() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    return Random(s.driven ? s.streams.whole(INT64_MIN, INT64_MAX) : secret_number());
}

std::string secret() {
    const Int halves[] = {secret_number(), secret_number()};
    return hex_digits({reinterpret_cast<const char*>(halves), sizeof halves});
}

void drive(Int seed, double unix_time) {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    s.driven = true;
    s.now = 0;
    s.wall = unix_time;
    s.streams = Random(seed);
}

void pass_time(double seconds) {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    s.now += seconds;
    s.wall += seconds;
}

void begin_job(double now) { own_time = OwnTime{now}; }

double end_job() {
    const OwnTime job = *std::exchange(own_time, std::nullopt);
    return job.has_waited ? job.now : 0;
}

void stop_driving() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    s.driven = false;
}

}  // namespace Outside
