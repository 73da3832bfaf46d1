#include "screens/day/rest_transition.h"

#include <numbers>

#include "base/text.h"
#include "screens/day/night_sounds.h"
#include "screens/kit/field_ui_style.h"
#include "screens/shop/shop_front.h"

static constexpr double DAWN = 4.3, SKIPPED_TO = 6.4;  // seconds
static const Color NIGHT{0.015f, 0.025f, 0.055f, 0.98f}, SUN{0.85f, 0.7f, 0.42f, 0.09f}, MOONLIT = 0x737f97;

RestTransition::RestTransition(ShopFront& front, Int next_day, bool may_skip)
    : Layer(120, "RestTransition"), _front(front), _may_skip(may_skip) {
    touch = Touch::stop;
    _caption = &add<Label>(format_text("第%d天，天亮了。", next_day), Font{24});
    static constexpr float ON_SHUTTER = -318;  // from the middle of the window
    _caption->stretch({0, 0.5f, 1, 0.5f}, {16, ON_SHUTTER - 22, -16, ON_SHUTTER + 22});
    _caption->align = _caption->align_down = Align::center;
    _caption->style->color = 0xfff0ce;
    _skip = &add<Button>("跳过", "SkipNight", [this] { skip_to_morning(); });
    _skip->stretch({1, 1, 1, 1}, {-88, -68, -16, -24});
    _skip->style->font = Font{15};
    FieldUiStyle::button(*_skip);
    _wind.level = -25;
}

void RestTransition::entered() {
    for (Node* shown : Scene::get().group(NOT_AT_NIGHT)) shown->as_control()->set_opacity(0);
    _wind.play(NightSounds::wind());
    _show();
    run(_play());
}

Routine RestTransition::_play() {
    while (_elapsed < DURATION) {
        const double passed = co_await next_frame();  // a skip may come meanwhile
        _elapsed = std::min(DURATION, _elapsed + passed);
        _show();
    }
    _uncover();
    free_later();
    finished();
}

void RestTransition::skip_to_morning() {
    if (!_may_skip) return;
    _elapsed = std::max(_elapsed, SKIPPED_TO);
    _show();
}

static float darkness(double at) { return smooth_step(0.6, 3.1, at) * (1 - smooth_step(DAWN, 6.9, at)); }

void RestTransition::_show() {
    const double at = _elapsed;
    if (at >= DAWN && !std::exchange(_dawned, true)) dawning();
    _front.set_tint(Color::WHITE.toward(MOONLIT, 0.65f * darkness(at)));
    const float nearer = 0.035f * smooth_step(0, 2, at) * (1 - smooth_step(DAWN, DURATION, at));
    _front.set_transform(1 + nearer, 0, _front.size() / 2);
    _caption->set_opacity(smooth_step(DAWN, 5.3, at) * (1 - smooth_step(6.5, DURATION, at)));
    _skip->set_visible(_may_skip && at > 0.6 && at < 6.5);
    redraw();
}

void RestTransition::_uncover() {
    _front.set_tint(Color::WHITE);
    _front.set_scale(1);
    for (Node* shown : Scene::get().group(NOT_AT_NIGHT)) shown->as_control()->set_opacity(1);
}

void RestTransition::draw(Canvas& canvas) {
    canvas.rectangle({{}, size()}, NIGHT.faded(darkness(_elapsed)));
    const double morning = std::clamp((_elapsed - DAWN) / (DURATION - DAWN), 0.0, 1.0);
    const auto glow = static_cast<float>(std::sin(std::numbers::pi * morning));
    canvas.rectangle({{}, size()}, SUN.faded(glow));
}
