/*
 * Reads a piece of music as text and plays it into a stereo loop. The constructor of Score takes
 * the text line by line, and what a line means depends on the instrument or part named before it.
 * After the last line each part is filled up, so that its instruments last equally long. Then
 * play() turns beats into seconds, lays the notes into a ring, adds the room and sets the loudness
 * of the whole.
 */
#include "score.h"

#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

#include "recipe.h"
#include "room.h"

namespace {

struct Instrument {
    Recipe recipe;
    double level = 0, side = 0;  // -1 left, 1 right

    // All instruments play equally loud, so that their levels alone make the balance.
    double strength() const {
        Random chance(1);
        // Tries the recipe on one note and measures its loudest 0.2 seconds: with a level of -3
        // and a measured -20 the factor is that of 17 decibels, about 7.
        return to_factor(level - loudness(recipe.play({.pitch = 330, .length = 0.5}, chance), 0.2));
    }
};

struct Played {
    std::string instrument;
    double begin, length;  // in beats from the start of its part
    double pitch;          // Hz
    double level;
};

struct Part {
    std::vector<Played> notes;
    // Also the place in the part where the instrument's next line goes on.
    std::map<std::string, double> written;  // beats of each instrument
    double beats = 0;                       // of the longest
};

double parse_number(const std::string& text) {
    size_t end = 0;
    const double number = std::stod(text, &end);
    return end == text.size() ? number : throw std::runtime_error("not a number: " + text);
}

// "c4" is the middle of the keyboard; "f#4" and "bb3" are black keys. Drums play "x".
double frequency(const std::string& name) {
    if (name == "x") return 440;
    // The place of a letter is its number of half tones above c, the blanks being black keys: f is
    // 5, a is 9, b is 11.
    static const std::string KEYS = "c d ef g a b";
    const bool black = name.size() == 3 && (name[1] == '#' || name[1] == 'b');
    const size_t key = name.empty() ? KEYS.npos : KEYS.find(name[0]);
    if (key == KEYS.npos || name.size() != 2u + black || !std::isdigit(name.back()))
        throw std::runtime_error("not a note: " + name);
    const int step = int(key) + (black ? (name[1] == '#' ? 1 : -1) : 0);
    // "a4" is step 9 and gives 440. For "bb3", 11 - 1 = 10 is a half tone above a, and an octave
    // down: 440 * 2^(1/12 - 1), about 233.
    return 440 * std::exp2((step - 9) / 12.0 + (name.back() - '4'));
}

class Score {
public:
    explicit Score(const std::string& text);
    Music play() const;

private:
    void _read(const std::string& line);
    void _read_instrument(std::istringstream& words);
    void _read_bars(const std::string& instrument, std::istringstream& words);
    void _read_chord(const std::string& instrument, std::string sign, double begin, double length);
    void _finish(Part& part);

    std::map<std::string, double> _settings = {
        {"tempo", 80}, {"beats", 4}, {"room", 0.8}, {"echo", -14}, {"loudness", -28}};
    std::map<std::string, Instrument> _instruments;
    std::map<std::string, Part> _parts;
    std::vector<std::string> _order;
    // Both point into the maps, whose entries stay where they are when others are added. `_part`
    // is never cleared, so the layers of all instruments have to come before the first part.
    Instrument* _instrument = nullptr;  // to which the next lines belong, or
    Part* _part = nullptr;
};

Score::Score(const std::string& text) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) try {
            ++number;
            if (!line.starts_with('#')) _read(line);
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    if (_order.empty()) throw std::runtime_error("no line says what to play");
    for (auto& [name, part] : _parts) _finish(part);
}

void Score::_read(const std::string& line) {
    std::istringstream words(line);
    std::string word, next;
    if (!(words >> word)) return;
    // Settings and keywords are tried before instruments, so an instrument called "play" could
    // never be given bars.
    if (_settings.contains(word)) {
        words >> next;
        _settings[word] = parse_number(next);
    } else if (word == "instrument") {
        _read_instrument(words);
    } else if (word == "part") {
        words >> next;
        _part = &_parts[next];
    } else if (word == "play") {
        for (; words >> next; _order.push_back(next))
            if (!_parts.contains(next)) throw std::runtime_error("no part " + next);
    } else if (_part && _instruments.contains(word)) {
        _read_bars(word, words);
    } else if (_instrument && !_part) {
        // The whole line, since Layer::parse wants the first word too, which is already gone from
        // `words`.
        _instrument->recipe.add(Layer::parse(line));
    } else {
        throw std::runtime_error("unknown: " + word);
    }
}

void Score::_read_instrument(std::istringstream& words) {
    std::string word;
    words >> word;
    _instrument = &_instruments[word];
    while (words >> word) {
        const bool level = word.starts_with("level=");
        if (!level && !word.starts_with("side=")) throw std::runtime_error("makes no sense: " + word);
        (level ? _instrument->level : _instrument->side) = parse_number(word.substr(word.find('=') + 1));
    }
}

void Score::_read_bars(const std::string& instrument, std::istringstream& words) {
    std::string all, bar;
    std::getline(words, all);
    std::istringstream bars(all);
    double& at = _part->written[instrument];
    size_t chord = _part->notes.size();  // where the last one begins among the notes
    while (std::getline(bars, bar, '|')) {
        std::vector<std::string> signs;
        std::istringstream in_bar(bar);
        for (std::string sign; in_bar >> sign;) signs.push_back(sign);
        if (signs.empty()) throw std::runtime_error("an empty bar");
        // The signs share the bar evenly: with 4 beats, "c4 - - e4" holds c4 for 3 and begins e4
        // at 3. `beats` is looked up here, so a later change leaves earlier bars alone.
        const double length = _settings["beats"] / double(signs.size());
        for (const std::string& sign : signs) {
            if (sign == "-") {
                for (size_t i = chord; i < _part->notes.size(); ++i) _part->notes[i].length += length;
            } else {
                // Set for a rest as well: a "-" after a "." then lengthens the silence, not the
                // chord before it.
                chord = _part->notes.size();
                if (sign != ".") _read_chord(instrument, sign, at, length);
            }
            at += length;
        }
    }
}

void Score::_read_chord(const std::string& instrument, std::string sign, double begin, double length) {
    // The mark at the end holds for the whole chord: "c4+e4!" makes both notes 4 decibels louder.
    const double level = sign.ends_with('!') ? 4 : sign.ends_with(',') ? -5 : 0;
    if (level != 0) sign.pop_back();
    std::istringstream names(sign);
    for (std::string name; std::getline(names, name, '+');)
        _part->notes.push_back({instrument, begin, length, frequency(name), level});
}

// What an instrument has fewer bars of than the others, it repeats.
void Score::_finish(Part& part) {
    for (const auto& [name, beats] : part.written) part.beats = std::max(part.beats, beats);
    // A copy, as the loop below adds to part.notes, which could move the notes it walks over.
    const std::vector<Played> once = part.notes;
    for (const auto& [name, beats] : part.written) {
        const double turns = part.beats / beats;
        // Thirds of a bar add up with tiny errors, hence the tolerance. 8 beats go into 16 twice,
        // the repeat moved by 8; 12 don't.
        if (std::abs(turns - std::round(turns)) > 1e-6)
            throw std::runtime_error(name + " has bars that don't go into those of the others");
        for (int turn = 1; turn < int(std::round(turns)); ++turn)
            for (Played note : once)
                if (note.instrument == name) note.begin += turn * beats, part.notes.push_back(note);
    }
}

// Lays a part into a ring.
void lay(Wave& ring, const Wave& part, size_t at, double factor) {
    for (size_t i = 0; i < part.size(); ++i) ring[(at + i) % ring.size()] += part[i] * float(factor);
}

Music Score::play() const {
    const double beat = 60 / _settings.at("tempo");
    double beats = 0;
    for (const std::string& name : _order) beats += _parts.at(name).beats;
    std::map<std::string, double> strengths;
    for (const auto& [name, instrument] : _instruments) strengths[name] = instrument.strength();
    const size_t length = to_samples(beats * beat);
    Music music{Wave(length), Wave(length)};

    // One sequence of chances for the whole piece, so an added note shifts what all later ones
    // draw.
    Random chance(1);
    double begin = 0;
    for (const std::string& name : _order) {
        const Part& part = _parts.at(name);
        for (const Played& note : part.notes) {
            const Instrument& instrument = _instruments.at(note.instrument);
            const Wave wave =
                instrument.recipe.play({.pitch = note.pitch, .length = note.length * beat}, chance);
            // Nobody plays like a clock: a hair late, and what falls between the beats is softer.
            const size_t at = to_samples((begin + note.begin) * beat + 0.012 * chance.real());
            // Counted from the start of the part: a note at 1.5 is 2.5 decibels softer, one at 2
            // is not.
            const double on_beat = std::abs(note.begin - std::round(note.begin)) < 1e-6 ? 0 : -2.5;
            const double factor =
                strengths.at(note.instrument) * to_factor(note.level + on_beat + chance.real(-1, 1));
            // The squares of both roots add up to 1, so a note keeps its power wherever it sits;
            // in the middle each side gets 0.71. `side` has to stay within -1 and 1.
            lay(music.left, wave, at, factor * std::sqrt((1 - instrument.side) / 2));
            lay(music.right, wave, at, factor * std::sqrt((1 + instrument.side) / 2));
        }
        begin += part.beats;
    }

    // The room hears it twice, so that at the beginning it still answers to the end.
    Room room(_settings.at("room"));
    const float echo = float(to_factor(_settings.at("echo")));
    const Music dry = music;
    for (bool kept : {false, true})
        for (size_t i = 0; i < length; ++i) {
            float left = 0, right = 0;
            room.answer((dry.left[i] + dry.right[i]) * echo, left, right);
            if (kept) music.left[i] += left, music.right[i] += right;
        }

    const double seconds = double(length) / RATE;
    // Decibels can't simply be added, so both sides go back to power: -20 and -20 make -17, and a
    // wanted -28 then takes off 11. The window spans the whole piece, which gives its mean, not
    // its loudest stretch.
    const double loud = 10 * std::log10(std::pow(10, loudness(music.left, seconds) / 10) +
                                        std::pow(10, loudness(music.right, seconds) / 10));
    const float factor = float(to_factor(_settings.at("loudness") - loud));
    for (Wave* side : {&music.left, &music.right})
        for (float& sample : *side) sample *= factor;
    return music;
}

}  // namespace

Music play_score(const std::string& text) { return Score(text).play(); }
