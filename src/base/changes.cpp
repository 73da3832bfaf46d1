#include "base/changes.h"

Changes::Changes(const Value& before, const Value& now) {
    if (before.shares_with(now)) return;
    static const Value NOTHING;
    auto old = before.dict().begin();
    const auto end = before.dict().end();
    const auto pass_what_is_gone = [&] {
        for (; old != end && !now.has(old->key); ++old) gone.push_back({old->key, old->value, NOTHING});
    };
    for (const auto& [key, value] : now.dict()) {
        if (old != end && !(old->key == key)) pass_what_is_gone();
        const bool is_next = old != end && old->key == key;
        if (old != end && !is_next) is_reordered = true;
        const Value& was = is_next ? old->value : before[key];
        if (!value.shares_with(was)) entries.push_back({key, was, value});
        if (is_next) ++old;
    }
    for (pass_what_is_gone(); old != end; pass_what_is_gone()) ++old;
}
