// Makes all sounds of the game: sound_maker SOURCES OUTPUT [NAME_BEGINNING...]
//   writes the sounds, and sheets to look at them. With beginnings ("music/", "item_interaction/detail/wood")
//   only those files of the sources are read.
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "base/files.h"
#include "effects.h"
#include "look.h"
#include "score.h"

namespace fs = std::filesystem;

static constexpr double LONGEST_EFFECT = 1.2, ROW_SECONDS = 20;

static std::string figures(const Wave& wave, double window) {
    Wave on_phone = wave;
    band_pass(on_phone, 400, 0);  // what its speaker is too small for
    char text[80];
    std::snprintf(text, sizeof text, "%.2f s  peak %.1f  loud %.1f, on a phone %.1f dB",
                  double(wave.size()) / RATE, to_decibels(peak(wave)), loudness(wave, window),
                  loudness(on_phone, window));
    return text;
}

// One file of effects, or one piece of music.
struct Source {
    std::string name;  // "music/shop"
    std::string text;
    bool score = false;
};

static void make_effects(const Source& source, const std::string& output,
                         std::vector<std::string>& problems) {
    const std::string folder = source.name.substr(0, source.name.rfind('/') + 1);
    const Effects effects(source.text);
    std::vector<Look> looks;
    for (const auto& [name, effect] : effects.all()) {
        const Wave wave = Effects::make(name, effect);
        if (wave.size() > LONGEST_EFFECT * RATE)
            problems.push_back(folder + name + " is too long for an effect");
        write_wav(output + folder + name + ".wav", wave);
        looks.push_back({name, wave, figures(wave, 0.05)});
    }
    draw(looks, output + "sheets/" + source.name + ".png");
}

// Whether from the end to the beginning it jumps as it does nowhere else.
static bool clicks(const Wave& wave) {
    float largest = 0;
    for (size_t i = 1; i < wave.size(); ++i) largest = std::max(largest, std::abs(wave[i] - wave[i - 1]));
    return std::abs(wave.front() - wave.back()) > largest;
}

static void make_music(const Source& source, const std::string& output, std::vector<std::string>& problems) {
    const Music music = play_score(source.text);
    write_ogg(output + source.name + ".ogg", music.left, music.right);
    Wave both = music.left;
    mix(both, music.right, 0);
    for (float& sample : both) sample /= 2;
    if (std::max(peak(music.left), peak(music.right)) > to_factor(-1))
        problems.push_back(source.name + " is too loud");
    if (clicks(music.left) || clicks(music.right))
        problems.push_back(source.name + " clicks where it begins again");
    const std::string remark = figures(both, double(both.size()) / RATE);
    const float highest = peak(both);
    for (float& sample : both) sample /= highest;
    std::vector<Look> looks;
    for (size_t at = 0; at < both.size(); at += to_samples(ROW_SECONDS)) {
        const size_t end = std::min(both.size(), at + to_samples(ROW_SECONDS));
        looks.push_back({"from " + std::to_string(at / RATE) + " s",
                         {both.begin() + long(at), both.begin() + long(end)},
                         ""});
    }
    looks[0].remark = remark;
    draw(looks, output + "sheets/" + source.name + ".png");
}

static std::vector<Source> find_sources(const std::string& folder,
                                        const std::vector<std::string>& beginnings) {
    std::vector<Source> sources;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path& path = entry.path();
        const std::string name = path.lexically_relative(folder).replace_extension().string();
        const bool score = path.extension() == ".score";
        const bool wanted =
            beginnings.empty() || std::ranges::any_of(beginnings, [&](const std::string& beginning) {
                return name.starts_with(beginning);
            });
        if (wanted && (score || path.extension() == ".effects"))
            sources.push_back({name, Files::read(path.string()).value_or(""), score});
    }
    return sources;
}

static int run(const std::string& folder, const std::string& output,
               const std::vector<std::string>& beginnings) {
    const std::vector<Source> sources = find_sources(folder, beginnings);
    for (const Source& source : sources)
        for (const std::string below : {"", "sheets/"})
            fs::create_directories(fs::path(output + below + source.name).parent_path());

    std::vector<std::string> problems;
    std::mutex results;
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i; (i = next++) < sources.size();) {
            std::vector<std::string> found;
            try {
                (sources[i].score ? make_music : make_effects)(sources[i], output, found);
            } catch (const std::exception& error) {
                found.push_back(sources[i].name + ", " + error.what());
            }
            const std::lock_guard lock(results);
            problems.insert(problems.end(), found.begin(), found.end());
        }
    };
    {
        std::vector<std::jthread> players;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            players.emplace_back(work);
    }
    for (const std::string& problem : problems) std::cerr << problem << "\n";
    return problems.empty() ? 0 : 1;
}

int main(int count, char** words) try {
    if (count < 3) throw std::runtime_error("sound_maker SOURCES OUTPUT [NAME_BEGINNING...]");
    return run(words[1] + std::string("/"), words[2] + std::string("/"), {words + 3, words + count});
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
