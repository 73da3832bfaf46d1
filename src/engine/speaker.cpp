/*
 * Makes the voices audible through OpenAL. Once a frame, follow() matches voices and sources by
 * the voice's address and start number, and makes, adjusts or retires sources. A sound with its
 * samples in memory goes into one buffer; one without is read from its file into a queue, which
 * play() refills. A retired source waits in _leaving until it has been silent for a few frames and
 * is then destroyed.
 */
#include "engine/speaker.h"

#include <AL/al.h>
#include <AL/alext.h>
#include <cmath>

#include "engine/sound_data.h"

// Music is read ahead, for longer than any frame takes.
static constexpr int PIECES = 8, PIECES_PER_FRAME = 2;
// Eight pieces are 2 s of sound at pitch 1. With two in a frame, an empty queue is full after four
// frames, and no single frame decodes it all.
static constexpr double PIECE_SECONDS = 0.25;
static constexpr int HUSH_FRAMES = 3;  // the device changes a level within 20 ms or so

static Speaker* only = nullptr;

// -20 gives 0.1 and -40 gives 0.01; from -80 down it is exactly 0.
static float gain(float level) { return level > Voice::SILENCE ? std::pow(10.f, level / 20) : 0; }
static float gain(const SoundGroup& group) { return group.muted ? 0 : gain(group.level); }

// One sound on its way out.
class Speaker::Source {
public:
    Source(const Sound& sound, Int start) : start(start), _sound(sound) {
        const Sound::Data& data = *sound.data();
        _buffers.resize(data.samples.empty() ? PIECES : 1);
        alGenSources(1, &_name);
        alGenBuffers(static_cast<ALsizei>(_buffers.size()), _buffers.data());
        _free = _buffers;
        alSourcei(_name, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        if (data.samples.empty())
            _reader = std::make_unique<OggReader>(data.file);
        else
            _load(data);
    }
    Source(const Source&) = delete;
    ~Source() {
        // A buffer can't be deleted while a source uses it, so the source goes first.
        alDeleteSources(1, &_name);
        alDeleteBuffers(static_cast<ALsizei>(_buffers.size()), _buffers.data());
    }

    void play(float volume, float pitch) {
        _hushed = 0;
        alSourcef(_name, AL_GAIN, volume);
        alSourcef(_name, AL_PITCH, pitch);
        // This comes before the question for the state: a queue that ran dry has new pieces by
        // then, while music at its end has all its buffers free and stays stopped.
        if (_reader) _read_ahead();
        // What has come to its end stays there, but for music whose next piece was late.
        const bool begin =
            _state() == AL_STOPPED ? _reader && _free.size() < _buffers.size() : _state() != AL_PLAYING;
        if (begin) alSourcePlay(_name);
    }
    void pause() {
        if (hush()) alSourcePause(_name);
    }
    // What is cut off clicks, so it becomes quiet first. True when that is done.
    bool hush() {
        alSourcef(_name, AL_GAIN, 0);
        return ++_hushed > HUSH_FRAMES;
    }

    const Int start;  // of the voice: another number means another sound

private:
    ALint _get(ALenum what) const {
        ALint value = 0;
        alGetSourcei(_name, what, &value);
        return value;
    }
    ALint _state() const { return _get(AL_SOURCE_STATE); }

    // Always on both sides: a single channel would be placed in a room, and be quieter than it was made.
    static void _fill(ALuint buffer, std::span<const std::int16_t> samples, int channels, int rate) {
        std::vector<std::int16_t> both;
        if (channels == 1) {
            for (std::int16_t sample : samples) both.insert(both.end(), 2, sample);
            samples = both;
        }
        const auto bytes = static_cast<ALsizei>(samples.size_bytes());
        alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), bytes, rate);
    }

    void _load(const Sound::Data& data) {
        _fill(_free[0], data.samples, data.channels, data.rate);
        if (_sound.loop_to() > 0) {
            const ALint range[] = {static_cast<ALint>(_sound.loop_from()),
                                   static_cast<ALint>(_sound.loop_to())};
            // Loop points can be set only while no source holds the buffer, so AL_BUFFER comes
            // last.
            alBufferiv(_free[0], AL_LOOP_POINTS_SOFT, range);
            alSourcei(_name, AL_LOOPING, AL_TRUE);
        }
        alSourcei(_name, AL_BUFFER, static_cast<ALint>(_free[0]));
    }

    void _read_ahead() {
        for (ALint played = _get(AL_BUFFERS_PROCESSED); played > 0; --played) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(_name, 1, &buffer);
            _free.push_back(buffer);
        }
        // Cut to a whole number before the channels are counted in, so that a piece never splits a
        // stereo pair: a rate of 22050 gives 5512, times 2.
        const auto samples = static_cast<std::size_t>(PIECE_SECONDS * _reader->rate) * _reader->channels;
        for (int count = 0; count < PIECES_PER_FRAME && !_free.empty(); ++count) {
            std::vector<std::int16_t> piece(samples);
            const std::size_t filled = _reader->read(piece, _sound.loop_from(), _sound.loop_to());
            // The music is over, or its file couldn't be opened again: then the rate of 0 makes an
            // empty piece.
            if (filled == 0) return;
            _fill(_free.back(), {piece.data(), filled}, _reader->channels, _reader->rate);
            alSourceQueueBuffers(_name, 1, &_free.back());
            _free.pop_back();
        }
    }

    Sound _sound;
    ALuint _name = 0;
    int _hushed = 0;                      // frames
    std::vector<ALuint> _buffers, _free;  // all, and those that hold nothing to be played
    std::unique_ptr<OggReader> _reader;
};

Speaker::Speaker() : Speaker(alcOpenDevice(nullptr), nullptr) {}

Speaker::Speaker(ALCdevice* device, const ALCint* attributes) : _device(device) {
    if (_device) _context = alcCreateContext(_device, attributes);
    if (!_context) return;
    alcMakeContextCurrent(_context);
    only = this;
}

Speaker::~Speaker() {
    _sources.clear();
    _leaving.clear();
    if (only == this) only = nullptr;
    alcMakeContextCurrent(nullptr);
    if (_context) alcDestroyContext(_context);
    if (_device) alcCloseDevice(_device);
}

Speaker* Speaker::current() { return only; }

void Speaker::follow(const std::vector<Voice*>& voices) {
    for (auto entry = _sources.begin(); entry != _sources.end();) {
        // Only the address is compared, as the voice may be destroyed already.
        const bool gone = std::ranges::find(voices, entry->first) == voices.end();
        if (gone) _leaving.push_back(std::move(entry->second));
        entry = gone ? _sources.erase(entry) : std::next(entry);
    }
    for (const Voice* voice : voices) {
        auto& source = _sources[voice];
        // A stopped voice has 0 here and a restarted one a new number. Either way the old source
        // becomes quiet by itself, while a new one can begin at once.
        if (source && source->start != voice->_start) _leaving.push_back(std::exchange(source, nullptr));
        // A voice whose sound has ended keeps its number though _plays is false, so the source it
        // has plays on to the end.
        if (!source && voice->_plays) source = std::make_unique<Source>(voice->_sound, voice->_start);
        if (!source) continue;
        float volume = gain(voice->level) * gain(Sounds::master);
        // The master's level is already in, and counts only once for voices of the master group.
        if (&voice->_group != &Sounds::master) volume *= gain(voice->_group);
        voice->paused ? source->pause() : source->play(volume, voice->pitch);
    }
    std::erase_if(_leaving, [](const auto& source) { return !source || source->hush(); });
}
