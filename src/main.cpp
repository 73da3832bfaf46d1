/*
 * Turns the command line into a running window. Options are judged first, then the content is
 * loaded and the data folder claimed, and only then does the window open, since its first scene
 * depends on whether an obstacle was found. The exit code is 2 for an unknown option and 1 for
 * faulty content, an obstacle or a problem of the run.
 */
#include <algorithm>
#include <cstdio>
#include <exception>

#include "base/content.h"
#include "base/files.h"
#include "engine/app.h"
#include "engine/system.h"
#include "game.h"
#include "screens/guide/item_codex.h"
#include "screens/menu/closed_door.h"
#include "screens/menu/menu_environment.h"

static constexpr double PATIENCE_SECONDS = 3;  // for a game that is just ending

// Why the player's progress wouldn't be safe, or "".
static std::string find_obstacle() {
    if (!System::use_data_folder())
        return "找不到可以保存进度的地方，现在开店会什么也留不下。请检查用户文件夹，再打开游戏。";
    if (!Files::hold_data_folder(PATIENCE_SECONDS)) return "小店已经在另一个窗口里营业，请回到那里继续。";
    return "";
}

static constexpr const char* HELP =
    "kestravin [--plain] [--samples]\n"
    "  --plain    the shop alone, by buttons and lists\n"
    "  --samples  the item codex gives away things that are still drafts\n";

// False: there is no such option.
static bool take_options(int count, char** words, bool& plain) {
    // Starts at 1, since words[0] is the program's own name.
    for (int at = 1; at < count; ++at) {
        const std::string_view word = words[at];
        if (word != "--plain" && word != "--samples") return false;
        (word == "--plain" ? plain : ItemCodex::gives_samples) = true;
    }
    return true;
}

int main(int count, char** words) {
    bool plain = false;
    // Looked for among all the words before they are judged, so "--help --other" still prints the
    // help and ends with 0.
    if (std::find(words + 1, words + count, std::string_view("--help")) != words + count) {
        std::fputs(HELP, stdout);
        return 0;
    }
    if (!take_options(count, words, plain)) {
        std::fputs(HELP, stderr);
        return 2;
    }
    try {
        Content::load_everything();
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "The game's own content is faulty.\n%s\n", fault.what());
        return 1;
    }
    const std::string obstacle = find_obstacle();
    auto begin = [&](Scene& scene) {
        if (obstacle.empty()) return plain ? begin_plain_shop(scene) : begin_game(scene);
        scene.root().add<MenuEnvironment>();
        scene.root().add<ClosedDoor>(obstacle);
    };
    // With an obstacle the folder may be missing or held by another running game, so its
    // window.cfg isn't named.
    const std::string window_file = obstacle.empty() ? Files::data_folder() + "window.cfg" : "";
    std::string problem = App::run("Kestravin", begin, window_file);
    // A problem of the run goes first. An obstacle alone also ends in 1, even if the window was
    // closed in the usual way.
    if (problem.empty()) problem = obstacle;
    if (!problem.empty()) std::fprintf(stderr, "%s\n", problem.c_str());
    return problem.empty() ? 0 : 1;
}
