// What a sound is made of, for whoever makes it audible.
#pragma once

#include <span>
#include <vorbis/vorbisfile.h>

#include "engine/sound.h"

struct Sound::Data {
    int rate = 0, channels = 1;
    Int length = 0;                     // samples of one channel
    std::vector<std::int16_t> samples;  // channels in turn; none: they are read from the file as it plays
    std::string file;
};

// Reads an Ogg Vorbis file piece by piece.
class OggReader {
public:
    explicit OggReader(const std::string& path);
    OggReader(const OggReader&) = delete;
    ~OggReader();

    int rate = 0, channels = 0;  // 0: not a file that can be read
    Int length = 0;

    // Fills `into` and returns how much of it, which is less at the end only. With `loop_to` there is no end.
    std::size_t read(std::span<std::int16_t> into, Int loop_from, Int loop_to);

private:
    OggVorbis_File _file{};
};
