// Brings what the player chose to those who go by it: the sound, the pace of the pictures, and whatever he
// touches. Done at the start and after every change.
#pragma once

class GamePreferences;

void apply_preferences(const GamePreferences& chosen);
