/*
 * Shows a world as a control: a change in the world, the fineness or the size marks the kept
 * picture old, and drawing hands it to the painter, which takes it anew.
 */
#include "engine/world_view.h"

#include "engine/painter.h"

WorldView::WorldView(std::shared_ptr<World> world, std::string name) : Control(std::move(name)) {
    // Has to come before the move below, which leaves world empty.
    on(world->changed, [this] { refresh(); });
    _shown.world = std::move(world);
}

void WorldView::refresh() {
    _shown.is_old = true;
    redraw();
}

void WorldView::set_fineness(float pixels_per_unit) {
    _shown.fineness = pixels_per_unit;
    refresh();
}

// Goes through all vertices as posed, so it costs more with finer meshes. Without vertices low
// stays above high, which gives an empty Rect.
Rect WorldView::around(const Figure& figure) const {
    Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Model::Part& part : figure.model().parts) {
        for (const Vertex& vertex : part.mesh.vertices) {
            const Point seen = project(figure.place * figure.pose.carried(vertex));
            low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
            high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
        }
    }
    return low.x > high.x ? Rect() : Rect(low, high - low);
}

void WorldView::notice(Notice notice) {
    if (notice == Notice::resized) _shown.is_old = true;
    Control::notice(notice);
}

// Whoever only reads what is on the screen has no eye for space.
void WorldView::draw(Canvas& canvas) {
    if (auto* painter = dynamic_cast<Painter*>(&canvas)) painter->world(_shown, {{}, size()});
}
