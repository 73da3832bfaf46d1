// Pictures that are too large and too many to keep them all: backdrops, strips of moving figures. They are
// decoded on a worker and go to the graphics memory when they are first drawn.
//
//     while (!cache.prepare(file)) co_await next_frame();
//     _strip = cache.get(file);
//
// The longest unused are forgotten. Whoever keeps a picture keeps it in the cache, too: that costs nothing.
#pragma once

#include <list>
#include <memory>
#include <string>

#include "base/workers.h"
#include "engine/picture.h"

class PictureCache {
public:
    explicit PictureCache(std::size_t most = 48) : _most(most) {}

    // Of a PNG file. One that wasn't prepared is waited for. Empty when it can't be read; the next call tries
    // again.
    Picture get(const std::string& file);

    // Starts to decode it. True as soon as `get` has nothing to wait for.
    bool prepare(const std::string& file);

private:
    struct Entry {
        std::string file;
        Picture picture;
        std::shared_ptr<Pixels> decoded;  // until there is a picture
        Job decoding;
    };
    Entry& _entry(const std::string& file);  // the newest from now on
    void _forget();

    std::size_t _most;
    std::list<Entry> _entries;  // the longest unused comes first
};
