/*
 * Reads the table of enemy strips into a map by strip name and hands out its entries by pointer.
 */
#include "screens/art/approved_art_manifest.h"

#include <unordered_map>

#include "base/content.h"

namespace ApprovedArtManifest {

using Animations = std::unordered_map<std::string, Animation>;

static Animations read() {
    Animations all;
    for (const Content::Row& row : Content::Table("enemy_strips.tsv")) {
        auto number = [&](const char* column) { return static_cast<float>(row.whole(column)); };
        Animation& strip = all[row.text("strip")];
        strip.path = "enemies/" + row.text("strip");
        strip.frames = row.whole("frames");
        strip.fps = row.whole("fps");
        strip.rest = row.whole("rest", 0);
        // An empty cell leaves the scale at 1.
        if (!row.is_empty("scale")) strip.scale = static_cast<float>(row.real("scale"));
        strip.preview = {number("x"), number("y"), number("width"), number("height")};
        // The far edge may touch that of the frame: x 100 with width 60 ends at 160 and passes,
        // width 61 doesn't.
        if (strip.preview.right() > CELL.x || strip.preview.bottom() > CELL.y)
            row.fault("width", "the enemy sticks out of its frame");
    }
    return all;
}

static const Content::Once<Animations> ANIMATIONS(read);

const Animation* animation(const std::string& key) {
    auto found = ANIMATIONS->find(key);
    // The map doesn't change once it is read, so the pointer can be kept.
    return found == ANIMATIONS->end() ? nullptr : &found->second;
}

}  // namespace ApprovedArtManifest
