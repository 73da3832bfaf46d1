// Pictures that are too large and too many to keep them all: backdrops, strips of moving figures. They go to
// the graphics memory when they are first drawn.
#pragma once

#include "engine/file_cache.h"
#include "engine/picture.h"

inline bool is_held(const Picture& picture) { return picture.texture().use_count() > 1; }
inline bool is_empty(const Picture& picture) { return picture.empty(); }

class PictureCache : public FileCache<Picture> {  // of PNG files
public:
    explicit PictureCache(std::size_t most = 48);
};
