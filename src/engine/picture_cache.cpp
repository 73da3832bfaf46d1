/*
 * Reads PNG files for the cache; an unreadable one gives an empty picture.
 */
#include "engine/picture_cache.h"

#include "base/files.h"

static Picture read(const std::string& file) {
    return Picture(Pixels::from_png(Files::read(file).value_or("")));
}

PictureCache::PictureCache(std::size_t most) : FileCache(read, most) {}
