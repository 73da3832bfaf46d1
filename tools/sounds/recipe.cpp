#include "recipe.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

static constexpr double TAU = 2 * std::numbers::pi;

// How things ring when they are struck: their partials, as times of the lowest.
static const std::map<std::string, std::vector<double>> BODIES = {
    {"block", {1, 1.72, 2.43, 3.86, 5.2}},         // a piece of wood
    {"bar", {1, 2.756, 5.404, 8.933}},             // a rod or a blade, free at both ends
    {"plate", {1, 1.59, 2.14, 2.65, 3.16, 4.06}},  // sheet metal, a lid
    {"glass", {1, 2.32, 4.25, 6.63, 9.38}},        // a bottle, a bowl
    {"bell", {0.5, 1, 1.19, 1.5, 2, 2.67, 3.01}},  // cast metal
    {"string", {1, 2.002, 3.009, 4.02, 5.04, 6.07, 7.11, 8.16}},
};

static std::vector<double> numbers(const std::string& text, char between) {
    std::vector<double> found;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, between);) {
        size_t end = 0;
        found.push_back(std::stod(part, &end));
        if (end != part.size()) throw std::invalid_argument(part);
    }
    if (found.empty()) throw std::invalid_argument(text);
    return found;
}

static void set(Layer& layer, const std::string& name, std::string value) {
    static const std::map<std::string, double Layer::*> NUMBERS = {
        {"at", &Layer::at},         {"level", &Layer::level},   {"attack", &Layer::attack},
        {"hold", &Layer::hold},     {"fade", &Layer::fade},     {"glide", &Layer::glide},
        {"soft", &Layer::soft},     {"dull", &Layer::dull},     {"vibrato", &Layer::vibrato},
        {"within", &Layer::within}, {"spread", &Layer::spread}, {"rough", &Layer::rough},
    };
    if (const auto number = NUMBERS.find(name); number != NUMBERS.end()) {
        layer.*number->second = numbers(value, ' ').at(0);
    } else if (name == "pitch") {
        layer.relative = value.ends_with('x');
        if (layer.relative) value.pop_back();
        layer.pitch = numbers(value, '>');
    } else if (name == "band") {
        const std::vector<double> band = numbers(value, '-');
        layer.low = band.at(0), layer.high = band.at(1);
    } else if (name == "parts") {
        const auto body = BODIES.find(value);
        layer.parts = body == BODIES.end() ? numbers(value, ',') : body->second;
    } else if (name == "times") {
        layer.times = int(numbers(value, ' ').at(0));
    } else {
        throw std::invalid_argument(name);
    }
}

Layer Layer::parse(const std::string& line) {
    static const std::map<std::string, Kind> KINDS = {
        {"strike", Kind::strike}, {"pluck", Kind::pluck}, {"tone", Kind::tone}, {"noise", Kind::noise}};
    std::istringstream words(line);
    std::string word;
    words >> word;
    if (!KINDS.contains(word)) throw std::runtime_error("unknown: " + word);
    Layer layer;
    layer.kind = KINDS.at(word);
    layer.pitch = {1};
    while (words >> word) try {
            const size_t equals = word.find('=');
            if (equals == std::string::npos) throw std::invalid_argument(word);
            set(layer, word.substr(0, equals), word.substr(equals + 1));
        } catch (const std::logic_error&) {
            throw std::runtime_error("makes no sense: " + word);
        }
    return layer;
}

namespace {

// What a layer needs to know when it sounds once.
struct Blow {
    const Layer& layer;
    double pitch;    // times what the layer says
    double moved;    // the same for its band
    double seconds;  // held; then it fades
    Random& chance;

    // The envelope: up in `attack`, then held, then fading, a thousandth being left after `fade`.
    double strength(double time) const {
        const double rest = time - layer.attack - seconds;
        return std::min(1.0, time / layer.attack) * (rest > 0 ? std::exp(-6.9 * rest / layer.fade) : 1);
    }
    double length() const { return layer.attack + seconds + layer.fade; }
    double pitch_at(double time) const {
        const auto& way = layer.pitch;
        const double place = std::clamp(time / length(), 0.0, 1.0) * double(way.size() - 1);
        const size_t step = std::min(size_t(place), way.size() - 1),
                     next = std::min(step + 1, way.size() - 1);
        return pitch * way[step] * std::pow(way[next] / way[step], place - double(step));
    }
};

}  // namespace

// A sine that fades, from the two samples before.
static void ring(Wave& wave, double frequency, double fade, double strength) {
    if (frequency > RATE * 0.45) return;
    const double turn = TAU * frequency / RATE, shrink = std::exp(-6.9 / (fade * RATE));
    const double onward = 2 * shrink * std::cos(turn), back = shrink * shrink;
    double last = -std::sin(turn) / shrink, sample = 0;
    for (float& out : wave) {
        out += float(strength * sample);
        const double next = onward * sample - back * last;
        last = sample, sample = next;
    }
}

// Each partial rings by itself; the higher, the shorter and, with a soft mallet, the weaker. What isn't made
// with great care has two of each, which beat, and scratches where it is hit.
static Wave strike(const Blow& blow) {
    const Layer& layer = blow.layer;
    const std::vector<double> parts = layer.parts.empty() ? BODIES.at("block") : layer.parts;
    Wave wave(to_samples(blow.length()));
    const double lowest = blow.pitch_at(0);
    for (size_t part = 0; part < parts.size(); ++part) {
        const double frequency = lowest * parts[part] * (1 + 0.02 * layer.rough * blow.chance.real(-1, 1));
        const double fade = layer.fade / std::pow(std::max(1.0, parts[part]), layer.dull);
        const double strength = std::exp(-std::pow(frequency * layer.soft, 2)) / (1 + 0.5 * double(part));
        ring(wave, frequency, fade, strength);
        if (layer.rough > 0)
            ring(wave, frequency * (1 + 0.03 * layer.rough * blow.chance.real(0.3, 1)), fade * 0.8,
                 strength * 0.6);
    }
    Wave scratch(to_samples(0.004));
    for (size_t i = 0; i < scratch.size(); ++i)
        scratch[i] = float(blow.chance.real(-1, 1) * std::exp(-6.9 * double(i) / double(scratch.size())));
    band_pass(scratch, lowest, std::min(lowest * 6, layer.soft > 0 ? 1 / layer.soft : 12000));
    mix(wave, scratch, 0, 2 * layer.rough);
    return wave;
}

// A string: a jolt runs round and round in a loop and loses its edge on the way.
static Wave pluck(const Blow& blow) {
    const Layer& layer = blow.layer;
    const double frequency = blow.pitch_at(0), period = RATE / frequency;
    const double damping = std::clamp(0.5 * layer.dull, 0.02, 0.5);  // 0.5: the mean of two neighbours
    const auto delay = size_t(period - damping);
    const double rest = period - damping - double(delay);  // the part of a sample that keeps it in tune
    const double all_pass = (1 - rest) / (1 + rest);
    const double loss = std::exp(-6.9 / (layer.fade * frequency));

    // The softer the finger, the wider the jolt. It plucks at a fifth of the string.
    Wave loop(delay);
    const double width = std::max(1.0, layer.soft * RATE);
    for (size_t i = 0; i < delay; ++i) {
        const double away = (double(i) - double(delay) / 2) / width;
        loop[i] = float(std::exp(-away * away / 2) * (1 + layer.rough * blow.chance.real(-1, 1)));
    }
    const Wave picked = loop;
    for (size_t i = 0; i < delay; ++i) loop[i] -= picked[(i + delay / 5) % delay];

    Wave wave(to_samples(blow.length()));
    double before = 0, in = 0, out = 0;
    for (size_t i = 0; i < wave.size(); ++i) {
        const double sample = loop[i % delay];
        wave[i] = float(sample * blow.strength(double(i) / RATE));
        const double damped = loss * ((1 - damping) * sample + damping * before);
        before = sample;
        out = all_pass * (damped - out) + in;
        in = damped;
        loop[i % delay] = float(out);
    }
    return wave;
}

static Wave tone(const Blow& blow) {
    const Layer& layer = blow.layer;
    const std::vector<double> parts = layer.parts.empty() ? std::vector<double>{1} : layer.parts;
    Wave wave(to_samples(blow.length()));
    double phase = 0, waver = 0, aim = 0;
    for (size_t i = 0; i < wave.size(); ++i) {
        const double time = double(i) / RATE;
        if (i % 400 == 0) aim = layer.rough * blow.chance.real(-1, 1);  // no throat holds a tone quite still
        waver += (aim - waver) * 0.004;
        const double sway = layer.vibrato * std::min(1.0, time * 3) * std::sin(TAU * 5.2 * time) / 12;
        const double frequency = blow.pitch_at(time) * std::exp2(sway + 0.15 * waver);
        phase += frequency / RATE;
        phase -= std::floor(phase);
        double sum = 0;
        for (size_t part = 0; part < parts.size() && frequency * double(part + 1) < RATE * 0.45; ++part)
            sum += parts[part] * std::sin(TAU * phase * double(part + 1));
        wave[i] = float(sum * blow.strength(time) * (1 + 0.8 * waver));
    }
    return wave;
}

static Wave noise(const Blow& blow) {
    Wave wave(to_samples(blow.length()));
    for (float& sample : wave) sample = float(blow.chance.real(-1, 1));
    return wave;
}

static Wave sound(const Blow& blow) {
    const Layer& layer = blow.layer;
    Wave wave;
    switch (layer.kind) {
        case Layer::Kind::strike:
            wave = strike(blow);
            break;
        case Layer::Kind::pluck:
            wave = pluck(blow);
            break;
        case Layer::Kind::tone:
            wave = tone(blow);
            break;
        case Layer::Kind::noise:
            wave = noise(blow);
            break;
    }
    if (layer.low > 0 || layer.high > 0)
        band_pass(wave, layer.low * blow.moved, layer.high * blow.moved, layer.glide);
    if (layer.kind == Layer::Kind::noise)
        for (size_t i = 0; i < wave.size(); ++i) wave[i] *= float(blow.strength(double(i) / RATE));
    return wave;
}

Wave Recipe::play(const Note& note, Random& chance) const {
    Wave whole;
    for (const Layer& layer : _layers) {
        const double held = layer.hold * note.pace + (layer.kind == Layer::Kind::tone ? note.length : 0);
        for (int time = 0; time < layer.times; ++time) {
            // The first comes at once. The others are scattered, more of them early, and weaker and weaker.
            const double late = time == 0 ? 0 : std::pow(chance.real(), 1.4);
            const double at = layer.at + layer.within * late;
            const double level = layer.level - (time == 0 ? 0 : 10 * chance.real() + 4 * late);
            const double moved = note.higher * std::exp2(layer.spread * chance.real(-1, 1));
            const double pitch = moved * (layer.relative ? note.pitch : 1);
            mix(whole, sound({layer, pitch, moved, held, chance}), to_samples(at * note.pace),
                to_factor(level));
        }
    }
    return whole;
}
