/*
 * Shows a portrait and lets it blink while it is active, on screen and has known eyes. Changes of
 * person, activity and visibility lead to _go_on, which starts or pauses the one _blink routine.
 * That routine waits, then changes _blink_amount, from which draw_above paints the lids. A pause
 * keeps the rest of the wait for later.
 */
#include "screens/kit/customer_portrait.h"

#include "base/chance.h"
#include "engine/scene.h"

CustomerPortrait::CustomerPortrait(std::string name) : PictureView({}, std::move(name)) {
    set_scaling(Scaling::fitted);
}

Panel& CustomerPortrait::add_framed(Control& parent, const std::string& name, const std::string& contact,
                                    const std::string& identity) {
    auto& frame = parent.add<Panel>(Box::flat(0x3b4a40, 0x967a4d, 1, 3, 3));
    auto& portrait = frame.add<CustomerPortrait>(name);
    portrait.set_least_size({86, 110});
    portrait.set_person(contact, identity);
    return frame;
}

void CustomerPortrait::set_person(const std::string& contact, const std::string& identity) {
    if (contact == _contact && identity == _visit) return;
    // Comes first, since pausing shortens _blink_wait; the new person's wait is set afterwards,
    // once the names and the count it is hashed from are in place.
    _pause();
    _contact = contact;
    _visit = identity;
    const std::string key = "portraits/" + contact;
    set_picture(Pictures::get(key));
    _eyes = CustomerFaceRig::eyes(key);
    _blink_count = 0;
    _blink_wait = interval();
    _go_on();
}

void CustomerPortrait::set_active(bool active) {
    _active = active;
    _go_on();
}

void CustomerPortrait::notice(Notice notice) {
    PictureView::notice(notice);
    if (notice == Notice::shown || notice == Notice::hidden) _go_on();
}

// Blinking

double CustomerPortrait::interval() const {
    // Hashed, not drawn by lot, so that the same person, visit and count give the same wait. A
    // remainder of 150 makes 3.9 seconds.
    Int chance = text_hash(_contact + _visit + std::to_string(_blink_count)) % 240;
    return 2.4 + static_cast<double>(chance) / 100;
}

void CustomerPortrait::_go_on() {
    bool seen = _active && _eyes && on_screen();
    if (!seen) return _pause();
    if (!_blinking.active()) _blinking = run(_blink());
}

void CustomerPortrait::_pause() {
    if (!_blinking.active()) return;
    _blinking.stop();
    // A wait of 3 seconds paused after 1.2 leaves 1.8. In the middle of a blink the wait is
    // already 0, so the blink begins anew on return.
    _blink_wait = std::max(0.0, _blink_wait - (Scene::get().time() - _waits_since));
    _shut(0);
}

void CustomerPortrait::_shut(float amount) {
    // Steps that repeat the same amount cost no redraw.
    if (std::exchange(_blink_amount, amount) != amount) redraw();
}

// How far the eyes are shut so many seconds after they began to close. A few steps look the same as many, and
// each costs a picture of the whole shop.
static float closure(double age) {
    constexpr double CLOSED = 0.045, OPENS = 0.095, OPENING = 0.075, STEPS = 3;
    // Rounded to thirds: at 0.02 seconds 0.44 becomes 1/3, and at 0.12 the opening eye is at 2/3.
    // It is open again at 0.17, where the blink ends.
    const double shut =
        age < OPENS ? std::min(1.0, age / CLOSED) : std::max(0.0, 1 - (age - OPENS) / OPENING);
    return static_cast<float>(std::round(shut * STEPS) / STEPS);
}

Routine CustomerPortrait::_blink() {
    constexpr double BLINK_SECONDS = 0.17;
    for (;;) {
        // _pause reckons from this moment how much of the wait has passed.
        _waits_since = Scene::get().time();
        co_await seconds(_blink_wait);
        _blink_wait = 0;
        for (double age = 0; age < BLINK_SECONDS; age += co_await next_frame()) _shut(closure(age));
        _shut(0);
        ++_blink_count;
        _blink_wait = interval();
    }
}

void CustomerPortrait::draw_above(Canvas& canvas) {
    if (!_eyes || picture().empty()) return;
    // The lids need the rectangle that the picture itself fills, fitted and centred, not the whole
    // control.
    Size shown = fitted(picture().size(), size());
    CustomerFaceRig::draw_lids(canvas, picture(), *_eyes, {(size() - shown) / 2, shown}, _blink_amount);
}
