// story [--data DIR] [--size 480x860] [--seed N] [--shots DIR] [--frames] FILE...
// Tests say --more-shots for sizes that are drawn only when SHOTS=all asks for it.
#include "story/tell_stories.h"

#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <iterator>
#include <sstream>

#include "base/files.h"
#include "base/text.h"

static bool wants_all_shots() {
    const char* wanted = std::getenv("SHOTS");
    return wanted && std::string_view(wanted) == "all";
}

static void print_longest(const FrameTimes& times, const std::string& script) {
    constexpr Int SHOWN = 20;
    std::vector<std::string> lines;
    std::istringstream rest(script);
    for (std::string line; std::getline(rest, line);) lines.push_back(line);
    for (const FrameTimes::Frame& frame : times.longest(SHOWN))
        std::printf("%7.1f ms of work, %3.0f of waiting  line %d: %s\n", 1000 * frame.work,
                    1000 * frame.waiting, static_cast<int>(frame.line),
                    frame.line > 0 ? lines[static_cast<std::size_t>(frame.line - 1)].c_str() : "");
}

int tell_stories(Stage& stage, int count, char** words) {
    Story::Settings settings;
    std::vector<std::string> files;
    for (int at = 1; at < count; ++at) {
        std::string word = words[at];
        bool setting = is_one_of(word, {"--data", "--size", "--seed", "--shots", "--more-shots"});
        std::string value = setting && at + 1 < count ? words[++at] : "";
        if (word == "--data")
            settings.data = value;
        else if (word == "--shots")
            settings.shots = value;
        else if (word == "--more-shots")
            settings.shots = wants_all_shots() ? value : "";
        else if (word == "--frames")
            settings.is_measured = true;
        else if (word == "--seed")
            settings.seed = std::atoll(value.c_str());
        else if (word == "--size")
            std::sscanf(value.c_str(), "%dx%d", &settings.width, &settings.height);
        else
            files.push_back(word);
    }
    if (files.empty()) {
        std::printf(
            "story [--data DIR] [--size 480x860] [--seed N] [--shots DIR] [--frames] FILE...   (- reads "
            "standard input)\n");
        return 2;
    }
    int failed = 0;
    for (const std::string& file : files) {
        std::optional<std::string> script = Files::read(file);
        if (file == "-") script = std::string(std::istreambuf_iterator<char>(std::cin), {});
        std::string wrong = "it can't be read";
        if (script) {
            Story story(stage, settings);
            wrong = story.play(*script);
            if (settings.is_measured) print_longest(story.times(), *script);
        }
        if (wrong.empty()) continue;
        std::printf("%s, %s\n", file.c_str(), wrong.c_str());
        ++failed;
    }
    return failed > 0;
}
