// Pixels on their way into the graphics memory. They get there when they are first drawn, so that pictures
// can be made and measured without a window.
#pragma once

#include <functional>

#include "base/workers.h"
#include "engine/picture.h"

class Texture {
public:
    Texture(Pixels pixels, bool crisp);
    Texture(std::function<Pixels()> read, bool crisp);  // on a worker, while the game goes on
    Texture(const Texture&) = delete;
    ~Texture();

    unsigned name();  // the driver's. On the main thread, with a renderer
    const bool crisp;

private:
    Pixels _pixels;  // until they are uploaded
    Job _reading;    // into _pixels, hence behind them: it is waited for before they go
    unsigned _name = 0;
};
