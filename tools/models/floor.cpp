// The wood's floor. Three patterns lie in one picture, each in one of its colours: last year's leaves in the
// red, moss in the green, earth in the blue. The game tints and mixes them place by place (the surface
// "forest_floor"), so that it never repeats.
#include <random>
#include <sstream>

#include "maker.h"
#include "painting.h"

namespace {

constexpr float TILE = 128, FINE = 8;

class Scatterer {
public:
    // A thing of -1 to 1, turned, as long and as wide as told, and its own tone.
    void add(const std::string& shape, float longest, float widest, int darkest, int lightest) {
        const float x = _any(0, TILE), y = _any(0, TILE), turn = _any(0, 360),
                    length = longest * _any(0.55f, 1), width = widest * _any(0.6f, 1);
        const int tone = int(_any(float(darkest), float(lightest)));
        for (float across : {-TILE, 0.f, TILE})  // its edges fit together
            for (float down : {-TILE, 0.f, TILE}) {
                if (x + across < -longest || x + across > TILE + longest || y + down < -longest ||
                    y + down > TILE + longest)
                    continue;
                _drawing << "<g transform='translate(" << x + across << ' ' << y + down << ") rotate(" << turn
                         << ") scale(" << length << ' ' << width << ")' fill='rgb(" << tone << ',' << tone
                         << ',' << tone << ")'>" << shape << "</g>";
            }
    }
    Pixels painted(const std::string& ground) {
        return paint("<rect width='128' height='128' fill='" + ground + "'/>" + _drawing.str(),
                     {0, 0, TILE, TILE}, FINE);
    }

private:
    float _any(float from, float to) { return std::uniform_real_distribution<float>(from, to)(_random); }

    std::mt19937 _random{7};
    std::ostringstream _drawing;
};

// Of oak, of birch and of willow, with a rib.
Pixels leaves() {
    static constexpr const char* RIB = "<path d='M-1.25 -.07H.75V.09H-1.25Z' fill='#000' opacity='.3'/>";
    static const std::string SHAPES[] = {
        std::string(
            "<path d='M-1 0Q-.8 -.5 -.55 -.3 -.4 -1 -.1 -.55 .1 -1.1 .4 -.6 .7 -.9 1 0 .7 .9 .4 .6 .1 "
            "1.1 -.1 .55 -.4 1 -.55 .3 -.8 .5 -1 0Z'/>") +
            RIB,
        std::string("<path d='M-.7 0Q-.7 -1 -.2 -1L1 0 -.2 1Q-.7 1 -.7 0Z'/>") + RIB,
        std::string("<path d='M-1 0Q0 -1.1 1 0 0 1.1 -1 0Z'/>") + RIB};
    Scatterer all;
    for (int i = 0; i < 1900; ++i)
        all.add(SHAPES[i % 3], i % 3 ? 1.7f : 2.1f, i % 3 == 2 ? 0.6f : 1.05f, 60, 255);
    return all.painted("#000");
}
Pixels moss() {
    Scatterer all;
    for (int i = 0; i < 5200; ++i) all.add("<ellipse rx='1' ry='1'/>", 1.6f, 0.45f, 20, 235);
    for (int i = 0; i < 260; ++i)  // clover and sorrel
        all.add(
            "<circle cx='.5' r='.5'/><circle cx='-.3' cy='.45' r='.5'/><circle cx='-.3' cy='-.45' r='.5'/>",
            1.1f, 1.1f, 170, 255);
    return all.painted("#404040");
}
Pixels earth() {
    Scatterer all;
    for (int i = 0; i < 4200; ++i) all.add("<ellipse rx='1' ry='1'/>", 1.2f, 0.6f, 60, 190);
    for (int i = 0; i < 240; ++i)
        all.add("<path d='M-1 0L-.4 -.9 .5 -1 1 .1 .3 1 -.6 .8Z'/>", 0.8f, 0.7f, 160, 255);
    for (int i = 0; i < 70; ++i)  // twigs
        all.add("<path d='M-1 0L0 -.9 .3 -3 .4 -.8 1 .1 0 .6Z'/>", 4.5f, 0.22f, 10, 60);
    return all.painted("#808080");
}

}  // namespace

Model make_floor(const Order&, Sources&) {
    Pixels all = leaves();
    const Pixels green = moss(), blue = earth();
    for (std::size_t at = 0; at < all.bytes.size(); at += 4)
        all.bytes[at + 1] = green.bytes[at + 1], all.bytes[at + 2] = blue.bytes[at + 2];

    Model model;  // a piece of it, to look at: a corner's place in its picture is how far the trail is
    Mesh mesh;
    for (vec2 corner : {vec2(-3, 3), vec2(3, 3), vec2(3, -3), vec2(-3, -3)})
        mesh.add({.at = {corner.x, 0, corner.y}, .normal = {0, 1, 0}, .picture = {corner.x, 0}});
    mesh.quad(0, 1, 2, 3);
    Material ground;
    ground.picture = 0, ground.specular = 0;
    ground.effect = "forest_floor";
    model.parts.push_back({"Floor", std::move(mesh), ground});
    model.pictures.push_back(std::move(all));
    return model;
}
