// story [--data DIR] [--size 480x860] [--seed N] [--shots DIR] FILE...
// Tests say --more-shots for sizes that are drawn only when SHOTS=all asks for it.
#include "story/tell_stories.h"

#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <iterator>

#include "base/files.h"
#include "base/text.h"

static bool wants_all_shots() {
    const char* wanted = std::getenv("SHOTS");
    return wanted && std::string_view(wanted) == "all";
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
        else if (word == "--seed")
            settings.seed = std::atoll(value.c_str());
        else if (word == "--size")
            std::sscanf(value.c_str(), "%dx%d", &settings.width, &settings.height);
        else
            files.push_back(word);
    }
    if (files.empty()) {
        std::printf(
            "story [--data DIR] [--size 480x860] [--seed N] [--shots DIR] FILE...   (- reads standard "
            "input)\n");
        return 2;
    }
    int failed = 0;
    for (const std::string& file : files) {
        std::optional<std::string> script = Files::read(file);
        if (file == "-") script = std::string(std::istreambuf_iterator<char>(std::cin), {});
        std::string wrong = script ? Story(stage, settings).play(*script) : "it can't be read";
        if (wrong.empty()) continue;
        std::printf("%s, %s\n", file.c_str(), wrong.c_str());
        ++failed;
    }
    return failed > 0;
}
