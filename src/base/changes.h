// What has changed in a dictionary since an earlier copy of it. What is still the same record costs no more
// than a look at a pointer.
#pragma once

#include <vector>

#include "base/value.h"

struct Changes {
    Changes(const Value& before, const Value& now);  // both have to last as long

    struct Entry {
        const Key& key;
        const Value& before;  // nothing when it is new
        const Value& now;     // nothing when it is gone
    };
    std::vector<Entry> entries;  // new ones and others; in their order
    std::vector<Entry> gone;
    bool is_reordered = false;  // otherwise whatever is new stands last
};
