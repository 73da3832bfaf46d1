// A picture or a region of a sheet, ready to draw. Copying it costs a count; the pixels go with the last
// copy.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

// Pixels in memory: red, green, blue, opacity, not premultiplied. Decoded anywhere, on a worker too.
struct Pixels {
    int width = 0, height = 0;
    std::string bytes;

    Pixels() = default;
    Pixels(int across, int down)  // clear
        : width(across), height(down), bytes(static_cast<std::size_t>(across) * down * 4, '\0') {}
    static Pixels from_png(std::string_view bytes);  // 0 x 0 when it can't be read
    std::string to_png() const;

    Color at(int x, int y) const;
    void set(int x, int y, Color color);
};

class Texture;  // the renderer's

class Picture {
public:
    Picture() = default;
    // Crisp: pixel art, whose pixels keep hard edges when enlarged. Others are smoothed. No window is needed.
    explicit Picture(Pixels pixels, bool crisp = true);
    Picture(std::shared_ptr<Texture> texture, Rect region) : _texture(std::move(texture)), _region(region) {}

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

// What the drawing says beside itself: data-sides="12,10,12,10" gives numbers(key, "sides").
std::vector<float> numbers(const std::string& key, const std::string& name);

}  // namespace Pictures
