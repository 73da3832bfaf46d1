#include "effects.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "base/chance.h"

// The game plays effects at -20 to -30 dB, so they are made as loud as they can be without sounding crushed.
static constexpr double LOUDNESS = -16, LOUDEST_SECONDS = 0.05, CEILING = -1, MOST_BENT = 4;

Effects::Effects(const std::string& text) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) try {
            ++number;
            const size_t start = line.find_first_not_of(' ');
            if (start == line.npos || line[start] == '#') continue;
            if (line.starts_with("sound "))
                _begin(line);
            else if (_open)
                _open->recipe.add(Layer::parse(line));
            else
                throw std::runtime_error("belongs to no sound");
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
}

// "sound NAME", perhaps with "level=-6", or a variant: "sound NAME like OTHER higher=1.1 pace=0.9".
void Effects::_begin(const std::string& heading) {
    std::istringstream words(heading);
    std::string word, name;
    words >> word >> name;
    if (_all.contains(name)) throw std::runtime_error(name + " stands here twice");
    _open = &_all[name];
    while (words >> word) {
        if (word == "like" && words >> word && _all.contains(word))
            *_open = _all[word];
        else if (word.starts_with("higher="))
            _open->note.higher = std::stod(word.substr(7));
        else if (word.starts_with("pace="))
            _open->note.pace = std::stod(word.substr(5));
        else if (word.starts_with("level="))
            _open->level = std::stod(word.substr(6));
        else
            throw std::runtime_error("makes no sense: " + word);
    }
}

// Bends peaks softly into the ceiling and leaves the rest alone.
static void limit(Wave& wave) {
    const double ceiling = to_factor(CEILING), knee = ceiling / 2;
    for (float& sample : wave) {
        const double size = std::abs(sample);
        if (size > knee)
            sample = float(
                std::copysign(knee + (ceiling - knee) * std::tanh((size - knee) / (ceiling - knee)), sample));
    }
}

Wave Effects::make(const std::string& name, const Effect& effect) {
    Random chance(text_hash(name));
    Wave wave = effect.recipe.play(effect.note, chance);
    band_pass(wave, 60, 0);  // no phone plays what is below
    if (peak(wave) == 0) throw std::runtime_error(name + " is silent");
    const double factor = std::min(to_factor(LOUDNESS - loudness(wave, LOUDEST_SECONDS)),
                                   to_factor(CEILING + MOST_BENT) / peak(wave));
    for (float& sample : wave) sample *= float(factor);
    limit(wave);

    const auto heard = [](float sample) { return std::abs(sample) > 0.002f; };
    wave.erase(std::find_if(wave.rbegin(), wave.rend(), heard).base(), wave.end());
    const size_t end = std::min(wave.size(), to_samples(0.004));
    for (size_t i = 0; i < end; ++i) wave[wave.size() - 1 - i] *= float(i) / float(end);
    for (float& sample : wave) sample *= float(to_factor(effect.level));
    return wave;
}
