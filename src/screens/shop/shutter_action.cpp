#include "screens/shop/shutter_action.h"

#include "screens/art/palette.h"

ShutterAction::ShutterAction(Face face, std::string name, std::function<void()> action)
    : TouchActionButton(face == Face::rest ? "休息" : "门口", std::move(name), std::move(action)) {
    const Picture picture = Pictures::get(face == Face::rest ? "shop/action_rest" : "shop/action_door");
    auto plate = [&](Color tint) {
        Box box = Box::textured(picture, {}, {54, 8, 6, 10});
        box.tint = tint;
        box.spread.bottom = -2;  // room to go down
        return box;
    };
    style = {.font = Font{20},
             .normal = plate(Color::WHITE),
             .hover = plate({1.08f, 1.08f, 1.04f, 1}),
             .pressed = plate(Color::WHITE),
             .disabled = plate({0.62f, 0.66f, 0.62f, 1}),
             .focus = Box::empty(),
             .color = Palette::WOOD[6],
             .color_hover = Palette::FIRE[4],
             .color_pressed = Palette::WOOD[6],
             .color_disabled = Palette::STONE[5]};
}

void ShutterAction::draw(Canvas& canvas) {
    canvas.save();
    if (is_held()) canvas.transform(Transform::moved({0, 2}));
    TouchActionButton::draw(canvas);
    canvas.restore();
}
