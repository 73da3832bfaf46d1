// A mistake of ours, not of the player or of a damaged file: a write that leads nowhere, a text template that
// doesn't fit its arguments. Checked builds stop, so that a test finds it; a player's game goes on.
#pragma once

#include <string_view>

void mistake(std::string_view what);
