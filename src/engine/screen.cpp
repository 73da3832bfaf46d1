#include "engine/screen.h"

#include <SDL.h>

static Screen* only = nullptr;
static std::string last_problem;

const std::string& Screen::problem() { return last_problem; }

Screen* Screen::anywhere() {
    if (only) return only;
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    return _open("", true);
}

Screen* Screen::in_a_window(const std::string& title) {
    if (only) return only;
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is a finger and nothing else
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // who ends it from outside can't answer questions
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    return _open(title, false);
}

// The largest window that leaves room around it, in quarters of its natural size.
static Size window_size() {
    SDL_Rect room{0, 0, 480, 860};
    SDL_GetDisplayUsableBounds(0, &room);
    float fits = std::min(static_cast<float>(room.w) / 480, static_cast<float>(room.h) * 0.93f / 860);
    float scale = std::max(std::floor(fits * 4) / 4, 0.5f);
    return Size{480, 860} * scale;
}

Screen* Screen::_open(const std::string& title, bool hidden) {
    auto give_up = [&]() -> Screen* {
        last_problem = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return give_up();
    // Without a display SDL falls back to drivers that nobody can look at, unless they are asked for.
    std::string driver = SDL_GetCurrentVideoDriver();
    if (!hidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy")) {
        SDL_SetError("there is no display");
        return give_up();
    }
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    Size size = window_size();
    unsigned look = hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    SDL_Window* window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                         static_cast<int>(size.x), static_cast<int>(size.y), SDL_WINDOW_OPENGL | look);
    if (!window) return give_up();
    if (!SDL_GL_CreateContext(window)) {
        SDL_DestroyWindow(window);
        return give_up();
    }
    SDL_SetWindowMinimumSize(window, 240, 430);
    return only = new Screen(window);
}

void Screen::show() { SDL_GL_SwapWindow(window); }
