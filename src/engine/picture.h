// A picture or a region of a sheet, ready to draw. Copying it costs a count; the pixels go with the last
// copy.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/pixels.h"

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
