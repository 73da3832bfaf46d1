/*
 * Loads sounds, remembers them by key and keeps the time of the voices, whether or not a device
 * plays them. Voices enter themselves in one list when they are made and leave it when they are
 * destroyed. Sounds::frame moves each of them on, fades and loops included, and then lets the
 * speaker, if there is one, follow the list.
 */
#include "engine/sound.h"

#include <SDL.h>
#include <cmath>
#include <unordered_map>

#include "base/content.h"
#include "base/files.h"
#include "engine/sound_data.h"
#include "engine/speaker.h"

Sound::Sound(std::vector<std::int16_t> samples, int rate) {
    if (samples.empty() || rate <= 0) return;
    // Counted before the samples are moved away in the next line.
    const auto length = static_cast<Int>(samples.size());
    _data = std::make_shared<Data>(Data{rate, 1, length, std::move(samples), ""});
}

static std::shared_ptr<Sound::Data> read_wav(const std::string& path) {
    SDL_AudioSpec about{};
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(path.c_str(), &about, &bytes, &size)) return nullptr;
    auto data = std::make_shared<Sound::Data>();
    if (about.format == AUDIO_S16LSB && about.channels <= 2 && size >= 2u * about.channels) {
        const auto* samples = reinterpret_cast<const std::int16_t*>(bytes);
        data->samples.assign(samples, samples + size / 2);
        data->rate = about.freq;
        data->channels = about.channels;
        data->length = static_cast<Int>(size / 2 / about.channels);
    }
    SDL_FreeWAV(bytes);
    return data->length > 0 ? data : nullptr;
}

Sound Sound::from_file(const std::string& path) {
    Sound sound;
    if (path.ends_with(".wav")) {
        sound._data = read_wav(path);
    } else if (const OggReader reader(path); reader.rate > 0) {
        sound._data = std::make_shared<Data>(Data{reader.rate, reader.channels, reader.length, {}, path});
    }
    return sound;
}

Sound Sound::looped(Int from, Int to) const {
    Sound endless = *this;
    if (!_data) return endless;
    endless._loop_to = to > 0 ? std::min(to, _data->length) : _data->length;
    // At least one sample stays in the loop, so its length isn't 0 where _pass takes the remainder
    // by it.
    endless._loop_from = std::clamp<Int>(from, 0, endless._loop_to - 1);
    return endless;
}

double Sound::seconds() const { return _data ? static_cast<double>(_data->length) / _data->rate : 0; }

static std::vector<Voice*>& voices() {
    static std::vector<Voice*> all;
    return all;
}

Sound Sounds::get(const std::string& key) {
    static std::unordered_map<std::string, Sound> known;
    auto [entry, fresh] = known.try_emplace(key);
    // A key without a file is remembered as an empty sound, so the disk is asked once for each
    // key.
    if (fresh) {
        const std::string file = Content::art_folder() + "sounds/" + key;
        entry->second = Sound::from_file(file + (Files::exists(file + ".wav") ? ".wav" : ".ogg"));
    }
    return entry->second;
}

bool Sounds::playing() {
    return std::ranges::any_of(voices(), [](const Voice* voice) { return voice->playing(); });
}

void Sounds::frame(double seconds) {
    for (Voice* voice : voices()) voice->_pass(seconds);
    if (Speaker* speaker = Speaker::current()) speaker->follow(voices());
}

Voice::Voice(const SoundGroup& group) : _group(group) { voices().push_back(this); }
Voice::~Voice() { std::erase(voices(), this); }

void Voice::play(const Sound& sound) {
    stop();
    if (sound.empty()) return;
    static Int starts = 0;
    // A new number even for the same sound: by it the speaker knows that it has to begin again.
    _start = ++starts;
    _sound = sound;
    _plays = true;
    Sounds::begun(_sound);
}

void Voice::stop() {
    _sound = {};
    _start = 0;
    _plays = false;
    _position = 0;
    _fade_left = 0;
}

void Voice::fade(float to_level, double seconds) {
    _fade_to = to_level;
    // A fade of 0 seconds stays just above 0, so that the next _pass still carries it out.
    _fade_left = std::max(seconds, 1e-6);
}

void Voice::_pass(double seconds) {
    if (_fade_left > 0) {
        // A share of the time left, not of the whole: from 0 to -80 in 1 s, frames of 0.25 s give
        // a quarter of -80, so -20, then a third of the remaining -60, so -40.
        const double share = std::min(1.0, seconds / _fade_left);
        level += (_fade_to - level) * static_cast<float>(share);
        _fade_left -= seconds;
        if (_fade_left <= 0 && _fade_to <= SILENCE) stop();
    }
    if (!playing()) return;
    _position += seconds * pitch;
    const double rate = _sound.data()->rate;
    const double from = static_cast<double>(_sound.loop_from()) / rate;
    const double to = static_cast<double>(_sound.loop_to()) / rate;
    // In a loop from 1 to 4 seconds, 4.5 becomes 1 + fmod(3.5, 3) = 1.5.
    if (to > 0 && _position >= to) _position = from + std::fmod(_position - from, to - from);
    if (to == 0 && _position >= _sound.seconds()) {
        _plays = false;  // the speaker may be a little behind: it plays to the end by itself
        _position = 0;
    }
}
