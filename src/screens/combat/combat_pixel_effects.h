// Fire, blasts and flying glass in a fight, drawn as blocks on whole units so that they look like the pixel
// pictures around them. Each call draws one moment; nothing is remembered. Ages and times are in seconds,
// strengths go from 0 to 1.
#pragma once

#include "engine/canvas.h"
#include "engine/sound.h"

namespace CombatPixelEffects {

constexpr double BLAST_SECONDS = 0.65, SHATTER_SECONDS = 0.3;

void block(Canvas& canvas, Point place, Size size, Color color);
// A ragged ellipse. The seed shifts its edge, so that neighbours differ.
void puff(Canvas& canvas, Point center, Size radii, Color color, Int seed);

void blast(Canvas& canvas, Point center, float radius, double age);
void flame(Canvas& canvas, Point foot, double time, float strength, Int seed);
void shatter(Canvas& canvas, Point place, double age);

Sound explosion_sound();

}  // namespace CombatPixelEffects
