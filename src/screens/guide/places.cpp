/*
 * Finds named controls in the node tree and tells which part of one the player can see and touch.
 * Scene first cuts a rectangle to its seen part. Points inside that part are then tested for
 * whether the control is reached there.
 */
#include "screens/guide/places.h"

#include "engine/scene.h"

Control* Places::shown(const Node& below, std::string_view name) {
    for (const auto& child : below.children()) {
        Control* control = child->as_control();
        if (child->is_going() || (control && !control->visible())) continue;
        // A control that fails here still has its children searched, whereas a node skipped above
        // takes its whole branch with it.
        if (control && child->is_called(name) && control->on_screen()) return control;
        if (Control* found = shown(*child, name)) return found;
    }
    return nullptr;
}

Rect Places::on_grid(const ShopGrid& grid, Cell cell, Cell cells) {
    const Rect place = grid.area(cell, cells);
    const Transform way = grid.window_transform();
    return {way * place.position, place.size * way.scale().x};
}

Rect Places::reached(const Control& control, Rect part) {
    const Rect seen = Scene::get().seen_part(control, part);
    return area(seen) > 0 && Scene::get().is_reached(control, seen.center()) ? seen : Rect();
}

bool Places::is_open(const Control& control, Rect apart) {
    static constexpr float PARTS[] = {0.1f, 0.5f, 0.9f};
    const Rect seen = Scene::get().seen_part(control, control.window_rect());
    if (area(seen) <= 0) return false;
    // Nine points, at 10, 50 and 90 percent of each side; a single free one is enough.
    for (const float down : PARTS)
        for (const float across : PARTS) {
            const Point at = seen.position + Point{seen.size.x * across, seen.size.y * down};
            if (!apart.contains(at) && Scene::get().is_reached(control, at)) return true;
        }
    return false;
}
