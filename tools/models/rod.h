#pragma once
#include "maker.h"
#include "solids.h"

// What the parts of a rod are made of. All that is of one kind is one skin.
enum class Stuff : std::size_t { shaft, grip, body, steel, rubber, trim, dark, line, wrap, rope, red, cord };
constexpr std::size_t STUFFS = 12;

// A rod in the making.
class RodParts {
public:
    // The next part, to be shaped. Those with a name can be found in the model by it, as markers.
    Solid add(Stuff stuff, const Seat& seat, const std::string& name = "");

    Mesh& skin(Stuff stuff) { return _skins[static_cast<std::size_t>(stuff)]; }
    std::vector<Model::Marker> named() const;

private:
    struct Part {
        std::string name;
        Stuff stuff;
        int bone;
        std::size_t first;  // of its vertices
    };
    std::array<Mesh, STUFFS> _skins;
    std::vector<Part> _parts;
};

// The colours that a rod's line in art/models/models.tsv tells, on the four tiles of rods/skins.svg.
class RodPaint {
public:
    RodPaint(const Order& order, Sources& sources);
    static const char* name(Stuff stuff);
    Material material(Stuff stuff, std::vector<Pixels>& pictures) const;  // adds its own

private:
    const Order& _order;
    std::string _tiles;
};

void add_cork_handle(RodParts& parts);
void add_trigger_handle(RodParts& parts);
void add_marine_handle(RodParts& parts);
void add_split_handle(RodParts& parts);
void add_guitao_handle(RodParts& parts);

// Where the line leaves it, and what its crank turns about.
struct Reel {
    vec3 line_exit, crank;
};
constexpr int CRANK_BONE = 7;

Reel add_spinning_reel(RodParts& parts, const Seat& frame, bool is_small = false);
Reel add_casting_reel(RodParts& parts, const Seat& frame, bool is_marine);

// What both kinds of reels have: line wound on the spool, turn beside turn, and a case for the wheels.
void add_line(RodParts& parts, const Seat& spool, int turns, float first, float apart, float radius,
              int sides);
void add_housing(RodParts& parts, const Seat& seat, Stuff stuff, bool is_small);
