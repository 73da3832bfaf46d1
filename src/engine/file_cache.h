// What is too large and too much to keep it all, out of files: read on a worker, and forgotten when it has
// not been used for long.
//
//     while (!cache.prepare(file)) co_await next_frame();
//     _strip = cache.get(file);
//
// Whoever keeps a thing keeps it in the cache, too: that costs nothing.
#pragma once

#include <algorithm>
#include <list>
#include <memory>
#include <string>

#include "base/workers.h"

// How a cache asks whether anybody else has the thing. What can't be read is empty.
template <class T>
bool is_held(const std::shared_ptr<T>& thing) {
    return thing.use_count() > 1;
}
template <class T>
bool is_empty(const std::shared_ptr<T>& thing) {
    return !thing;
}

template <class T>
class FileCache {
public:
    using Read = T (*)(const std::string& file);  // anywhere
    FileCache(Read read, std::size_t most) : _read(read), _most(most) {}

    // One that wasn't prepared is waited for. Empty when it can't be read; the next call tries again.
    T get(const std::string& file) {
        Entry& entry = _entry(file);
        if (entry.coming) {
            entry.reading.wait();
            entry.thing = std::move(*std::exchange(entry.coming, nullptr));
        }
        const T thing = entry.thing;
        if (is_empty(thing)) _entries.pop_back();
        return thing;
    }

    // Starts to read it. True as soon as `get` has nothing to wait for.
    bool prepare(const std::string& file) {
        const Entry& entry = _entry(file);
        return !entry.reading.started() || entry.reading.done();
    }

private:
    struct Entry {
        std::string file;
        T thing;
        std::shared_ptr<T> coming;  // until it is there
        Job reading;
    };

    Entry& _entry(const std::string& file) {  // the newest from now on
        auto known = std::ranges::find(_entries, file, &Entry::file);
        if (known != _entries.end()) {
            _entries.splice(_entries.end(), _entries, known);
            return _entries.back();
        }
        Entry& entry = _entries.emplace_back();
        entry.file = file;
        entry.coming = std::make_shared<T>();
        auto read = [file, read = _read, into = entry.coming] { *into = read(file); };
        entry.reading = Job(read);
        if (!entry.reading.started()) read();
        _forget();
        return entry;
    }

    void _forget() {
        for (auto entry = _entries.begin(); _entries.size() > _most && entry != std::prev(_entries.end());)
            entry = is_held(entry->thing) ? std::next(entry) : _entries.erase(entry);
    }

    const Read _read;
    const std::size_t _most;
    std::list<Entry> _entries;  // the longest unused comes first
};
