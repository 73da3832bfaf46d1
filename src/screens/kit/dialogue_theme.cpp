/*
 * Styles labels as ink on paper; speech is the plain text style with the paper frame added.
 */
#include "screens/kit/dialogue_theme.h"

#include "screens/kit/skins.h"

Box DialogueTheme::frame() { return Skins::box("skins/paper", {14, 10}); }

void DialogueTheme::text(Label& label) {
    label.style->color = INK;
    // Clears whatever shadow and outline the label had before.
    label.style->shadow = label.style->outline = Color::CLEAR;
    label.style->line_spacing = 3;
    label.even_lines = true;
}

void DialogueTheme::speech(Label& label) {
    text(label);
    label.style->box = frame();
}
