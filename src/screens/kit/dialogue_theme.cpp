#include "screens/kit/dialogue_theme.h"

#include "engine/font.h"
#include "screens/kit/skins.h"

static const Sides NOTE_MARGINS{14, 6};

Box DialogueTheme::frame() { return Skins::box("skins/paper", {14, 10}); }

void DialogueTheme::text(Label& label) {
    label.style->color = INK;
    label.style->shadow = label.style->outline = Color::CLEAR;
    label.style->line_spacing = 3;
    label.even_lines = true;
}

void DialogueTheme::speech(Label& label) {
    text(label);
    label.style->box = frame();
}

void DialogueTheme::note(Label& label) {
    text(label);
    label.wrap();
    label.align = label.align_down = Align::center;
    label.style->font = Font{16};
    label.style->box = Skins::box("skins/paper", NOTE_MARGINS);
}

float DialogueTheme::note_width(const Label& note, float widest) {
    const float words = TextLayout(note.text(), note.style[&LabelLook::font]).size().x;
    return std::min(widest, std::ceil(words) + NOTE_MARGINS.left + NOTE_MARGINS.right + 1);
}
