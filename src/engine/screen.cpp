#include "engine/screen.h"

#include <SDL.h>

#include "base/config_file.h"
#include "base/content.h"
#include "base/files.h"

static constexpr Size NATURAL{480, 860}, LEAST{240, 430};
static constexpr const char* SECTION = "window";  // of the file that remembers its size

static Screen* only = nullptr;
static std::string last_problem;

const std::string& Screen::problem() { return last_problem; }

Screen* Screen::anywhere() {
    if (only) return only;
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    return _open("", true, "");
}

Screen* Screen::in_a_window(const std::string& title, const std::string& size_file) {
    if (only) return only;
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is a finger and nothing else
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // who ends it from outside can't answer questions
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    return _open(title, false, size_file);
}

// The one that it had last; else the largest that leaves room around it. That is in quarters of its natural
// size, and below it as large as can be, or nobody could read it.
static Size window_size(const ConfigFile& last) {
    SDL_Rect bounds{0, 0, static_cast<int>(NATURAL.x), static_cast<int>(NATURAL.y)};
    SDL_GetDisplayUsableBounds(0, &bounds);
    const Size room{static_cast<float>(bounds.w), static_cast<float>(bounds.h)};
    const Size had{static_cast<float>(last.get(SECTION, "width", 0)),
                   static_cast<float>(last.get(SECTION, "height", 0))};
    if (had.x >= LEAST.x && had.y >= LEAST.y && had.x <= room.x && had.y <= room.y) return had;
    const float fits = std::min(room.x / NATURAL.x, room.y * 0.93f / NATURAL.y);
    const float scale = fits < 1 ? std::max(fits, 0.5f) : std::floor(fits * 4) / 4;
    return {std::ceil(NATURAL.x * scale), std::floor(NATURAL.y * scale)};
}

static void set_icon(SDL_Window* window) {
    const std::string file = Content::art_folder() + "window/icon.png";
    Pixels icon = Pixels::from_png(Files::read(file).value_or(""));
    if (icon.bytes.empty()) return;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.bytes.data(), icon.width, icon.height, 32,
                                                              icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

Screen* Screen::_open(const std::string& title, bool hidden, const std::string& size_file) {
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
    ConfigFile last;
    last.load(size_file);
    Size size = window_size(last);
    unsigned look = hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (last.get(SECTION, "maximized", false)) look |= SDL_WINDOW_MAXIMIZED;
    SDL_Window* window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                         static_cast<int>(size.x), static_cast<int>(size.y), SDL_WINDOW_OPENGL | look);
    if (!window) return give_up();
    if (!SDL_GL_CreateContext(window)) {
        SDL_DestroyWindow(window);
        return give_up();
    }
    SDL_SetWindowMinimumSize(window, static_cast<int>(LEAST.x), static_cast<int>(LEAST.y));
    if (!hidden) set_icon(window);
    return only = new Screen(window);
}

// One that fills the display keeps the size to which it shrinks again.
void Screen::remember_size(const std::string& file) const {
    ConfigFile kept;
    kept.load(file);
    const bool is_maximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    kept.set(SECTION, "maximized", is_maximized);
    if (!is_maximized) {
        int width = 0, height = 0;
        SDL_GetWindowSize(window, &width, &height);
        kept.set(SECTION, "width", width);
        kept.set(SECTION, "height", height);
    }
    kept.save(file);  // if it can't be kept, it opens as it did the first time
}

void Screen::show() { SDL_GL_SwapWindow(window); }
