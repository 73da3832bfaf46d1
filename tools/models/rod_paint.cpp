/*
 * Turns a stuff and the words of an order into a material, either a plain colour or a picture
 * painted pixel by pixel. The table of looks picks the way: without a tile the colour alone is
 * set, otherwise one tile is cut from the drawing of skins, tinted with the order's colour and
 * appended to the caller's pictures. The material then holds that picture's index, so the caller
 * must keep the list in order.
 */
#include <algorithm>
#include <stdexcept>

#include "drawn.h"
#include "painting.h"
#include "rod.h"

static constexpr float TILE = 64, FINE = 2;

namespace {

// The number of a tile is its place in the drawing, two to a row: rubber is 2, so it is cut at x
// 0, y 64.
enum class Tile { cork, blank, rubber, metal, none };

struct Look {
    const char* name;
    Tile tile;
    float roughness;
};
// Indexed by the number of the stuff, so the rows must keep the order of Stuff. The name is also
// the key of its colour in the order.
constexpr std::array<Look, STUFFS> LOOKS = {{{"shaft", Tile::blank, 0.9f},
                                             {"grip", Tile::cork, 0.9f},
                                             {"body", Tile::metal, 0},
                                             {"steel", Tile::metal, 0},
                                             {"rubber", Tile::rubber, 0.9f},
                                             {"trim", Tile::metal, 0},
                                             {"dark", Tile::none, 0.78f},
                                             {"line", Tile::none, 0.98f},
                                             {"wrap", Tile::none, 0.9f},
                                             {"rope", Tile::none, 0.96f},
                                             {"red", Tile::none, 0.9f},
                                             {"cord", Tile::none, 0.95f}}};
const Look& look(Stuff stuff) { return LOOKS[static_cast<std::size_t>(stuff)]; }

vec3 colour_of(const std::string& hex) {
    const Color colour = Color::from_hex(hex);
    return {colour.r, colour.g, colour.b};
}

}  // namespace

const char* RodPaint::name(Stuff stuff) { return look(stuff).name; }

RodPaint::RodPaint(const Order& order, Sources& sources)
    : _order(order), _tiles(inside_of(sources.drawing("rods/skins"))) {}

Material RodPaint::material(Stuff stuff, std::vector<Pixels>& pictures) const {
    const auto word = [&](const std::string& name) {
        const auto found = _order.words.find(name);
        if (found == _order.words.end()) throw std::runtime_error("has no " + name);
        return found->second;
    };
    const auto& [name, tile, roughness] = look(stuff);
    const vec3 own = colour_of(word(name));
    Material material;
    material.roughness = roughness;
    if (tile == Tile::none) {
        material.color = Color(own.x, own.y, own.z, 1);
        return material;
    }
    if (tile == Tile::metal) {
        material.roughness = std::stof(word("roughness"));
        material.metallic = std::stof(word("metallic"));
        material.specular = 0.28f;
    }
    // A grip without the word cork takes the rubber tile and, as `tile` itself stays cork, falls
    // through to the last formula below.
    const bool is_cork = stuff == Stuff::grip && _order.words.contains("cork");
    const Tile from = stuff == Stuff::grip && !is_cork ? Tile::rubber : tile;
    const auto corner = static_cast<int>(from);
    Pixels skin = paint(_tiles, {float(corner % 2) * TILE, float(corner / 2) * TILE, TILE, TILE}, FINE);
    for (int y = 0; y < skin.height; ++y)
        for (int x = 0; x < skin.width; ++x) {
            const float u = (float(x) + 0.5f) / float(skin.width), v = (float(y) + 0.5f) / float(skin.height);
            const Color drawn = skin.at(x, y);
            const float bright = 0.3f * drawn.r + 0.59f * drawn.g + 0.11f * drawn.b;
            // Runs from 0.82 to 1 and is brightest at u 0.18; a whole turn of the cosine makes the
            // left and right edges meet without a seam.
            const float lit = 0.82f + 0.18f * (0.5f + 0.5f * std::cos(2 * PI * (u - 0.18f)));
            vec3 colour;
            if (tile == Tile::metal)  // a little tarnished
                colour = glm::mix(own * (std::clamp(0.82f + 0.45f * bright, 0.86f, 1.1f) * lit),
                                  colour_of("736448"), 0.035f * (0.5f + 0.5f * std::sin(14 * v + 7 * u)));
            else if (tile == Tile::blank)
                colour = own * (0.8f + 0.42f * bright);
            else if (is_cork)
                colour = glm::mix(vec3(drawn.r, drawn.g, drawn.b), own, std::stof(word("cork"))) *
                         ((1 - 0.11f * smooth(0.2f, 1, v)) * lit);
            else
                colour = own * ((0.6f + 0.64f * bright + 0.25f * smooth(0.05f, 0.95f, v)) * lit);
            // The factors above can pass 1: a blank reaches up to 0.8 + 0.42 = 1.22 of its own
            // colour.
            colour = glm::clamp(colour, 0.f, 1.f);
            skin.set(x, y, Color(colour.x, colour.y, colour.z, 1));
        }
    material.picture = static_cast<int>(pictures.size());
    pictures.push_back(std::move(skin));
    return material;
}
