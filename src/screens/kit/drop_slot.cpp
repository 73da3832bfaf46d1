#include "screens/kit/drop_slot.h"

#include "engine/scene.h"
#include "screens/art/palette.h"

DropSlot::DropSlot(std::string name) : ItemDropButton("", std::move(name)) { processing = true; }

bool DropSlot::can_drop(Point, const Value& payload) { return accept_drop && payload["type"] == "shop_item"; }

void DropSlot::process(double) {
    const bool carries = Scene::get().dragging();
    if (std::exchange(_is_asked, carries) == carries) return;
    const bool wanted = carries && check_drop && check_drop(Scene::get().drag_payload());
    if (std::exchange(_is_wanted, wanted) != wanted) redraw();
}

void DropSlot::draw_above(Canvas& canvas) {
    static const Box LIT = Box::flat(Color::CLEAR, Palette::FIRE[3], 3, 4);
    if (_is_wanted) canvas.box({{}, size()}, LIT);
}
