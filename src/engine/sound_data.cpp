/*
 * Opens an Ogg Vorbis file and decodes it in pieces, going back to the loop's start when its end
 * is reached; `rate` stays 0 when the file can't be used.
 */
#include "engine/sound_data.h"

#include <SDL.h>

OggReader::OggReader(const std::string& path) {
    if (ov_fopen(path.c_str(), &_file) != 0) return;
    const vorbis_info* about = ov_info(&_file, -1);
    length = ov_pcm_total(&_file, -1);
    if (about->channels > 2 || length <= 0) return;
    rate = static_cast<int>(about->rate);
    channels = about->channels;
}

OggReader::~OggReader() { ov_clear(&_file); }

std::size_t OggReader::read(std::span<std::int16_t> into, Int loop_from, Int loop_to) {
    const Int end = loop_to > 0 ? loop_to : length;
    std::size_t filled = 0;
    while (filled < into.size()) {
        const Int left = end - ov_pcm_tell(&_file);
        if (left <= 0) {
            // loop_from must lie before loop_to, as Sound::looped sees to, or this would seek for
            // ever.
            if (loop_to == 0 || ov_pcm_seek(&_file, loop_from) != 0) break;
            continue;
        }
        // Never past the loop's end: 100 samples left in stereo are 200 values, or 400 bytes.
        const auto wanted = std::min<Int>(left * channels, static_cast<Int>(into.size() - filled));
        const auto most_bytes = static_cast<int>(std::min<Int>(wanted * 2, 1 << 20));
        int link = 0;
        const long bytes =
            ov_read(&_file, reinterpret_cast<char*>(into.data() + filled), most_bytes, 0, 2, 1, &link);
        if (bytes == OV_HOLE) continue;  // a damaged page: go on behind it
        if (bytes <= 0) break;
        filled += static_cast<std::size_t>(bytes) / 2;
    }
    return filled;
}
