#include "base/outside.h"

#include <chrono>
#include <cstdlib>
#include <mutex>
#include <openssl/rand.h>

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

static const auto START = std::chrono::steady_clock::now();

static Int secret_number() {
    Int number = 0;
    if (RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number) != 1) std::abort();
    return number;
}

Int microseconds() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    if (s.driven) return to_whole(s.now * 1e6);
    return std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now() - START)
        .count();
}

double seconds() { return static_cast<double>(microseconds()) * 1e-6; }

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

void stop_driving() {
    Source& s = source();
    std::scoped_lock hold(s.lock);
    s.driven = false;
}

}  // namespace Outside
