/*
 * Builds a card of centred lines once, hidden, and keeps pointers to those whose text changes.
 * `show` fills them from a catch, while `slide` alone decides whether and where the card is seen,
 * so it can be called for each moment of the cast without touching the text.
 */
#include "screens/fishing/result_panel.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/node.h"
#include "rules/fishing/fish_stats.h"
#include "screens/kit/field_ui_style.h"

static constexpr Color GOLD = 0xd5b77d, INK = 0xf0e3c2, MUTED = 0xa5ad94;

static Label& write(Column& rows, float size, Color color, const std::string& text = "") {
    auto& label = rows.add<Label>(text, Font{size, size > 16});
    label.style->color = color;
    label.align = Align::center;
    return label;
}

ResultPanel::ResultPanel() : Panel(FieldUiStyle::panel(14), "FishingResult") {
    auto& rows = add<Column>(6.f);
    rows.align = Align::center;
    write(rows, 17, GOLD, "钓获成功");
    _name = &write(rows, 24, INK);
    _tags = &write(rows, 15, MUTED);
    write(rows, 15, MUTED, "体长");
    _length = &write(rows, 20, INK);
    write(rows, 15, MUTED, "重量");
    _weight = &write(rows, 20, INK);
    _note = &write(rows, 15, GOLD);
    set_visible(false);
}

void ResultPanel::show(const Value& caught, const std::string& note) {
    const Value& id = caught["id"];
    _name->set_text(FishStats::name(id));
    _tags->set_text(joined(FishStats::tags(caught), " · "));
    _length->set_text(format_text("%.1f cm", caught["length_cm"].number()));
    // The catch holds grams: 1234 reads as 1.234 kg.
    _weight->set_text(format_text("%.3f kg", caught["weight_g"].number() / 1000));
    _note->set_text(note);
}

void ResultPanel::slide(double at) {
    // One eased share drives visibility, opacity and place: halfway, at 9.95, the card stands at x
    // = 400.
    const float in = smooth_step(9.7, 10.2, at);
    set_visible(in > 0);
    set_opacity(in);
    place({std::lerp(500.f, 300.f, in), 305, 166, 270});
}
