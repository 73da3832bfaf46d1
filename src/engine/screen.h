// Where the game is drawn: a window with OpenGL ES 3.0 and the painter for it. There is one for the whole
// run. It is never taken down, since pictures in the graphics memory may last as long as the program.
#pragma once

#include <string>

#include "engine/painter.h"

struct SDL_Window;

class Screen {
public:
    // Null when it can't be had; `problem` then tells why.
    // As large as `remember_size` has written into the file, if that fits.
    static Screen* in_a_window(const std::string& title, const std::string& size_file = "");
    static Screen* anywhere();  // that window, or memory without any display

    static const std::string& problem();

    void show();  // what the painter has finished
    void remember_size(const std::string& file) const;

    SDL_Window* const window;
    Painter painter;

private:
    explicit Screen(SDL_Window* opened) : window(opened) {}
    static Screen* _open(const std::string& title, bool hidden, const std::string& size_file);
};
