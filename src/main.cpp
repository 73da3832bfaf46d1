#include <cstdio>
#include <exception>

#include "base/content.h"
#include "engine/app.h"
#include "engine/system.h"
#include "game.h"

int main() {
    try {
        Content::load_everything();
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "The game's own content is faulty.\n%s\n", fault.what());
        return 1;
    }
    System::use_data_folder();
    std::string problem = App::run("Kestravin", begin_game);
    if (!problem.empty()) std::fprintf(stderr, "%s\n", problem.c_str());
    return problem.empty() ? 0 : 1;
}
