// How long this thread itself has worked. A busy machine makes it wait, and changes nothing in that.
#pragma once

#include <ctime>

inline double own_seconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

template <class Work>
double seconds_of(const Work& work) {
    const double before = own_seconds();
    work();
    return own_seconds() - before;
}
