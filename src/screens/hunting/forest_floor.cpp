/*
 * Builds the ground of a stretch as a single mesh: a fine grid around the trail, then coarser
 * strips to both sides. The grid must come first, because the strips find its edge by counting
 * corners from 0. Heights and normals come from ForestGround and the brightness from the shade, so
 * a FloorMaker needs its shade until make is done. It serves for one mesh, which make moves out.
 */
#include "screens/hunting/forest_floor.h"

#include "rules/hunting/forest_ground.h"

using namespace ForestGround;

namespace {

constexpr int ROWS = static_cast<int>(ForestChunk::LENGTH);
constexpr int HALF_WIDTH = 48;  // as far as anything stands, there is a corner every metre

class FloorMaker {
public:
    FloorMaker(Int key, const ForestShade& shade)
        : _begin(static_cast<double>(key) * ForestChunk::LENGTH), _shade(shade) {}

    Mesh make() {
        for (int row = 0; row <= ROWS; ++row)
            for (int x = -HALF_WIDTH; x <= HALF_WIDTH; ++x) {
                const std::uint32_t corner = _corner(x, row);
                if (row == 0 || x == -HALF_WIDTH) continue;
                // The corner at the same x one row earlier. The first row and the first column
                // have no square behind them.
                const std::uint32_t before = corner - ACROSS;
                _mesh.triangle(before - 1, before, corner - 1);
                _mesh.triangle(before, corner, corner - 1);
            }
        _go_on(-1);
        _go_on(1);
        return std::move(_mesh);
    }

private:
    static constexpr std::uint32_t ACROSS = 2 * HALF_WIDTH + 1;

    std::uint32_t _corner(int x, int row) {
        // Metres along the trail. The mesh counts its z from the stretch's beginning, but the
        // shade needs the place in the whole wood, hence -s there.
        const double s = _begin + row;
        const vec3 at(x, height_at(x, s), -row);
        const float open = _shade.open(vec3(x, at.y, -s));
        // The shade goes into the first byte of the finish: 0.5 becomes 128.
        return _mesh.add({.at = at,
                          .normal = ground_normal(x, s),
                          .picture = vec2(x - center_x(s), 0),
                          .finish = {static_cast<std::uint8_t>(std::lround(open * 255)), 0, 0, 0}});
    }

    // Coarser, and sewn to the edge corner by corner.
    void _go_on(int side) {
        static constexpr int STEP = 4, WIDE_STEP = 8, WIDE_FROM = 168, END = 440;
        const auto sew = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
            // The left side is a mirror image, so two corners change places to keep its triangles
            // facing the same way.
            side > 0 ? _mesh.triangle(a, b, c) : _mesh.triangle(a, c, b);
        };
        const std::uint32_t edge = side > 0 ? ACROSS - 1 : 0;
        // 0 means that there is no strip yet; corner 0 belongs to the grid, so no strip can begin
        // there.
        std::uint32_t inner = 0;
        for (int x = HALF_WIDTH + STEP; x <= END; x += x < WIDE_FROM ? STEP : WIDE_STEP) {
            const auto outer = static_cast<std::uint32_t>(_mesh.vertices.size());
            for (int row = 0; row <= ROWS; row += STEP) _corner(side * x, row);
            for (std::uint32_t at = 0; at < ROWS / STEP; ++at) {
                if (inner) {
                    sew(inner + at, outer + at, outer + at + 1);
                    sew(inner + at, outer + at + 1, inner + at + 1);
                    continue;
                }
                const auto sewn = [&](std::uint32_t row) { return edge + (at * STEP + row) * ACROSS; };
                // Four edges of a metre meet one of four metres: rows 0 and 1 go to its near
                // corner, 2 and 3 to its far one, and the triangle below fills the gap from row 2.
                // Without this the seam would have holes.
                for (std::uint32_t row = 0; row < STEP; ++row)
                    sew(sewn(row), outer + at + row / (STEP / 2), sewn(row + 1));
                sew(outer + at, outer + at + 1, sewn(STEP / 2));
            }
            inner = outer;
        }
    }

    const double _begin;
    const ForestShade& _shade;
    Mesh _mesh;
};

}  // namespace

Mesh forest_floor(Int key, const ForestShade& shade) { return FloorMaker(key, shade).make(); }
