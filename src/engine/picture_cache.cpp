#include "engine/picture_cache.h"

#include <algorithm>

#include "base/files.h"

PictureCache::Entry& PictureCache::_entry(const std::string& file) {
    auto known = std::ranges::find(_entries, file, &Entry::file);
    if (known != _entries.end()) {
        _entries.splice(_entries.end(), _entries, known);
        return _entries.back();
    }
    Entry& entry = _entries.emplace_back();
    entry.file = file;
    entry.decoded = std::make_shared<Pixels>();
    auto decode = [file, into = entry.decoded] { *into = Pixels::from_png(Files::read(file).value_or("")); };
    entry.decoding = Job(decode);
    if (!entry.decoding.started()) decode();
    _forget();
    return entry;
}

void PictureCache::_forget() {
    for (auto entry = _entries.begin(); _entries.size() > _most && entry != std::prev(_entries.end());) {
        const bool held = entry->picture.texture().use_count() > 1;
        entry = held ? std::next(entry) : _entries.erase(entry);
    }
}

bool PictureCache::prepare(const std::string& file) {
    const Entry& entry = _entry(file);
    return !entry.decoding.started() || entry.decoding.done();
}

Picture PictureCache::get(const std::string& file) {
    Entry& entry = _entry(file);
    if (!entry.decoded) return entry.picture;
    entry.decoding.wait();
    entry.picture = Picture(std::move(*entry.decoded));
    entry.decoded = nullptr;
    const Picture picture = entry.picture;
    if (picture.empty()) _entries.pop_back();
    return picture;
}
