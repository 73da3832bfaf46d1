#include "screens/shop/shop_stage.h"

#include <numbers>

#include "screens/art/palette.h"

static const Rect DOORWAY{5, 0, 258, 245};
static const Size PERSON{172, 220};
static constexpr float FEET_BELOW = 12;       // the doorway's lower edge: the counter hides them
static constexpr float SHUTTER_TRAVEL = 229;  // its last slats can be seen also when it is up
static constexpr float OPEN_ENOUGH = 0.9f;    // to see a face

ShopStage::ShopStage()
    : Control("ShopStage"),
      actor(add<CustomerPortrait>("Customer")),
      _morning(Pictures::get("shop/street_morning")),
      _afternoon(Pictures::get("shop/street_afternoon")),
      _evening(Pictures::get("shop/street_evening")),
      _notes(Pictures::get("shop/notes")),
      _shutter{Pictures::get("shop/shutter"), Pictures::get("shop/shutter_evening")} {
    touch = Touch::ignore;
    clips = true;
    actor.set_person("ahe");
    _show();
}

void ShopStage::set_contact(const std::string& contact, const std::string& identity) {
    actor.set_person(contact, identity);
}

void ShopStage::_show() {
    actor.set_visible(actor_visible);
    actor.set_active(!_walking && opening > OPEN_ENOUGH);
    Point middle_of_feet{actor_x, DOORWAY.bottom() + FEET_BELOW + actor_bob};
    actor.place({middle_of_feet - Point{PERSON.x / 2, PERSON.y}, PERSON});
    redraw();
}

Running ShopStage::animate(Pose<float>& what, float to, double duration) {
    return tween<float>(what, to, duration, Curve::sine, [&what](float value) { what = value; });
}

Running ShopStage::walk(float from_x, float to_x, double duration) {
    return run(_walk(from_x, to_x, duration));
}

Routine ShopStage::_walk(float from_x, float to_x, double duration) {
    constexpr float STEP_HEIGHT = 3.2f, STEP_PACE = 9;
    struct Walking {
        ShopStage& stage;
        explicit Walking(ShopStage& who) : stage(who) { stage._walking = true; }
        ~Walking() {
            stage._walking = false;
            stage.actor_bob = 0;
            stage._show();
        }
    } walking(*this);
    actor_x = from_x;
    actor_visible = true;
    for (double passed = 0; passed < duration;) {
        passed += co_await next_frame();
        float share = static_cast<float>(std::min(1.0, passed / duration));
        actor_x = between(from_x, to_x, curved(Curve::sine, share));
        actor_bob = STEP_HEIGHT * std::sin(STEP_PACE * static_cast<float>(passed));
    }
}

// Drawing

Rect ShopStage::view() const { return DOORWAY; }

void ShopStage::draw(Canvas& canvas) {
    const struct {
        const Picture& street;
        float share;
    } LIGHTS[] = {{_morning, gold < 1 ? 1.f : 0.f}, {_afternoon, dusk < 1 ? gold : 0.f}, {_evening, dusk}};
    for (const auto& light : LIGHTS)
        if (light.share > 0) canvas.picture(light.street, DOORWAY, Color::WHITE.faded(light.share), {});
}

void ShopStage::draw_above(Canvas& canvas) {
    canvas.save();
    canvas.clip(DOORWAY);
    Size shutter = _shutter.morning.size();
    const Point corner{DOORWAY.left(), -SHUTTER_TRAVEL * opening};
    _shutter.draw(canvas, {corner, shutter}, dusk);
    if (notes_hang) canvas.picture(_notes, {corner + Point{11, 112}, _notes.size()});
    canvas.restore();
    const Picture sill = Pictures::get("shop/sill");
    canvas.picture(sill, {{-7, 232}, sill.size()});
    _draw_lever(canvas);
    if (hold_progress >= 0) _draw_hold(canvas);
}

void ShopStage::_draw_lever(Canvas& canvas) const {
    constexpr float HANDLE_TRAVEL = 42;
    const Picture base = Pictures::get("shop/lever_base"), handle = Pictures::get("shop/lever_handle");
    canvas.picture(base, {{291, 77}, base.size()});
    canvas.picture(handle, {{298, 110 + HANDLE_TRAVEL * handle_amount}, handle.size()});
}

void ShopStage::_draw_hold(Canvas& canvas) const {
    constexpr float PI = std::numbers::pi_v<float>, TOP = -PI / 2;
    const Point center{316, 208};  // between the lever and the bell
    canvas.disc(center, 12, Palette::SHADE.faded(0.85f));
    canvas.arc(center, 9, 0, 2 * PI, Palette::STONE[3], 3);
    if (hold_progress > 0) canvas.arc(center, 9, TOP, TOP + 2 * PI * hold_progress, Palette::FIRE[3], 3);
}
