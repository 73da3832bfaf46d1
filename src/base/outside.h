// What comes from outside the game's world: the time, and chance that no save can foretell. Everything asks
// here, so that a test or a story can drive the clock and repeat a run exactly. Safe from any thread.
#pragma once

#include <string>

#include "base/chance.h"

namespace Outside {

double seconds();    // since the program started; never jumps
Int microseconds();  // the same
double unix_time();  // the wall clock, in seconds with their fraction

// Until something out there is ready, such as a slow disk.
void wait(double seconds);

// A stream that nobody can repeat. Every action gets one of its own; for an action that runs on a worker
// thread it is taken before the thread starts, so that the order of threads changes nothing.
Random chance();

// 16 unforeseeable bytes as 32 hexadecimal digits. Not driven by tests.
std::string secret();

// For tests and stories. From now on time stands still, but for `pass_time`, and `chance` repeats itself.
void drive(Int seed, double unix_time = 1'800'000'000);
void pass_time(double seconds);
void stop_driving();
// Meanwhile a job on a thread lives in the moment in which it was begun, and time goes on for it only while
// it waits. So it doesn't matter how fast the machine is. The end tells until when it has waited, or 0.
void begin_job(double now);
double end_job();

}  // namespace Outside
