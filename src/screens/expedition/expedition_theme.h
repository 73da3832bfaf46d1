// How the pages away from the shop look: the map's cards, the packing, the merchants and the road.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"

class Label;

namespace ExpeditionTheme {

constexpr Color INK = 0xf0e3c2;      // text and captions
constexpr Color GOLD = 0xd5b77d;     // what was chosen
constexpr Color MUTED = 0xa5ad94;    // what matters less, and what can't be pressed
constexpr Color WARNING = 0xcf9a84;  // why something is refused

Box frame(float inner_margin = 12);
Box header();
Box resource(float inner_margin);  // a small tile that is only looked at
Box over_scene();                  // behind a line that is read over a picture

Label& add_text(Control& parent, const std::string& text, float size, Color color = INK);

// "×" and "?" get the plate of small buttons by themselves.
void action(Button& button, bool primary = false);
void tile(Button& button, bool chosen = false);  // one of several to choose from

// A box to tick, as wide as its place.
Button& choice(Control& parent, const std::string& caption, const std::string& name);

}  // namespace ExpeditionTheme
