// A picture or a region of a sheet, ready to draw. Copying it costs a count; the pixels go with the last
// copy.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/geometry.h"

// Pixels in memory: red, green, blue, opacity, not premultiplied. Decoded anywhere, on a worker too.
struct Pixels {
    int width = 0, height = 0;
    std::string bytes;

    static Pixels from_png(std::string_view bytes);  // 0 x 0 when it can't be read
    std::string to_png() const;
};

class Texture;  // the renderer's

class Picture {
public:
    Picture() = default;
    explicit Picture(const Pixels& pixels,
                     bool crisp = true);  // main thread; crisp: pixel art keeps hard edges

    bool empty() const { return !_texture; }
    Size size() const { return _region.size; }  // in pixels
    Picture region(Rect pixels) const;          // never bleeds into its neighbours

    const std::shared_ptr<Texture>& texture() const { return _texture; }
    Rect texture_region() const { return _region; }
    friend bool operator==(const Picture&, const Picture&) = default;

private:
    std::shared_ptr<Texture> _texture;
    Rect _region;
};

// The packed pictures of art/, by key: `Pictures::get("items/rice")`. Empty for a key without a picture.
namespace Pictures {

Picture get(const std::string& key);
bool has(const std::string& key);
std::string remarks(const std::string& key);  // what the drawing says beside itself, such as "eyes=…"

}  // namespace Pictures
