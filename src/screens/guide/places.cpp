#include "screens/guide/places.h"

#include "engine/scene.h"

Control* Places::shown(const Node& below, std::string_view name) {
    for (const auto& child : below.children()) {
        Control* control = child->as_control();
        if (child->is_going() || (control && !control->visible())) continue;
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
