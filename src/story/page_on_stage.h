// A page by itself, without the game around it: for stories to play, and to be touched by hand.
#pragma once

#include <cstdio>

#include "engine/app.h"
#include "engine/tooltips.h"
#include "story/tell_stories.h"

template <class Page>
struct PageOnStage : Stage {
    void begin(Scene& scene) override {
        scene.root().add<Page>();
        scene.root().add<Tooltips>();
    }

    // A whole program: plays the stories that are named after it, else opens the window.
    int run(const std::string& title, int count, char** words) {
        if (count > 1) return tell_stories(*this, count, words);
        const std::string problem = App::run(title, [this](Scene& scene) { begin(scene); });
        if (!problem.empty()) std::fprintf(stderr, "%s\n", problem.c_str());
        return problem.empty() ? 0 : 1;
    }
};
