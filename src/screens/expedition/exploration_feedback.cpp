#include "screens/expedition/exploration_feedback.h"

#include <numbers>

#include "base/chance.h"
#include "engine/containers.h"
#include "screens/art/deep_tone.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/field_ui_style.h"

static constexpr double SEARCH_SECONDS = 1.8, WARNING_SECONDS = 0.9;
static constexpr double RESULT_SHARE = 0.85;  // of the time, after which it is told
static constexpr double TURN = 2 * std::numbers::pi;

// Rustling, or a low beat: a pulse every 0.24 seconds that dies away.
Sound ExplorationFeedback::sound(bool of_search) {
    constexpr int RATE = 8000;
    constexpr std::size_t LENGTH = 6400;
    constexpr double PULSE = 0.24, FADES_IN = 0.13, LEVEL = 10000, RUSTLE = 0.35, BEAT = 85;
    Random random(6102);
    std::vector<std::int16_t> samples(LENGTH);
    for (std::size_t at = 0; at < LENGTH; ++at) {
        const double time = static_cast<double>(at) / RATE;
        const double pulse = std::max(0.0, 1 - std::fmod(time, PULSE) / FADES_IN);
        const double wave = of_search ? random.real(-1, 1) * RUSTLE : deep_tone(BEAT, time);
        samples[at] = static_cast<std::int16_t>(wave * pulse * LEVEL);
    }
    return {std::move(samples), RATE};
}

static Label& add_caption(Control& parent, const char* text, float size, Color color) {
    auto& caption = parent.add<Label>(text, Font{size});
    caption.style->color = color;
    caption.align = Align::center;
    return caption;
}

ExplorationFeedback::ExplorationFeedback(std::string result, Control* mark)
    : Interlude("SearchFeedback", SEARCH_SECONDS), _result(std::move(result)), _mark(mark) {
    touch = Touch::ignore;
    if (mark) _mark_place = mark->position();
    auto& card = add<Panel>(FieldUiStyle::panel(12));
    card.touch = Touch::ignore;
    card.stretch({0.5f, 1, 0.5f, 1}, {-230, -196, 230, -122});  // below the mark
    auto& column = card.add<Column>(8.f);
    column.align = Align::center;
    _caption = &add_caption(column, "正在搜索这个地方，稍等。", 18, ExpeditionTheme::INK);
    _bar = &column.add<ProgressBar>();
    _bar->style->thickness = 12.f;
    _bar->style->filled = Box::flat(0xb6aa6c);
    _voice.level = -25;
    _voice.play(sound(true));
}

ExplorationFeedback::ExplorationFeedback() : Interlude("EncounterWarning", WARNING_SECONDS) {
    touch = Touch::stop;              // the page beneath is about to go
    const Sides around{18, 6, 0, 6};  // the sign stands at the left of its square
    auto& badge = add<Panel>(Box::flat({0.16f, 0.1f, 0.08f, 0.85f}, 0xaa6552, 1, 0, around));
    badge.touch = Touch::ignore;
    badge.stretch({0.5f, 0, 0.5f, 0}, {-28, 140, 28, 140});
    add_caption(badge, "！", 40, 0xd88365);
    _voice.level = -25;
    _voice.play(sound(false));
}

void ExplorationFeedback::play(double seconds, double share) {
    constexpr double STEPS_A_SECOND = 3, HEIGHT = 1.5;
    if (_mark) {
        const auto lift = static_cast<float>(std::sin(seconds * TURN * STEPS_A_SECOND) * HEIGHT);
        _mark->move(_mark_place + Point{0, lift});
    }
    if (_bar) _bar->set_value(share);
    if (_bar && share >= RESULT_SHARE) _caption->set_text(_result);
}

void ExplorationFeedback::ended() {
    if (_mark) _mark->move(_mark_place);
    _voice.stop();
}
