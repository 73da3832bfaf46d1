// Pixels on their way into the graphics memory. They get there when they are first drawn, so that pictures
// can be made and measured without a window.
#pragma once

#include <functional>

#include "base/workers.h"
#include "engine/picture.h"

class Texture {
public:
    // On the screen a picture is seen as a whole. On a skin in a world it repeats, and is seen from afar.
    enum class Place { screen, skin };
    Texture(Pixels pixels, bool crisp, Place place = Place::screen);
    Texture(std::function<Pixels()> read, bool crisp);  // on a worker, while the game goes on
    Texture(unsigned name, bool crisp)
        : crisp(crisp), _name(name) {}  // of the driver's, which is its own now
    Texture(const Texture&) = delete;
    ~Texture();

    unsigned name();  // the driver's. On the main thread, with a renderer
    const bool crisp;

private:
    void _use_on_skins() const;

    const Place _place = Place::screen;
    Pixels _pixels;  // until they are uploaded
    Job _reading;    // into _pixels, hence behind them: it is waited for before they go
    unsigned _name = 0;
};
