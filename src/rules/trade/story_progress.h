// The story of the street, told at the counter in eight pieces: the watchman's lamp, the courier who sees it,
// the radio, and the caravan that comes over it. The shop's record "street_story" knows what was told. What
// is said stands in content/street_story.tsv.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

namespace StoryProgress {

bool ready(const GameState& state, const std::string& node);
Int radio_stage(const GameState& state);  // how much has been delivered for the radio: 0 to 3

// Lets one of today's customers tell the next piece. Who has nothing to tell yet waits for his day.
void attach(Trading& trading);

// What the customer at the counter says instead of his greeting, if he has a piece to tell: then it is told.
List greeting(Trading& trading, Edit customer);
void sold(Trading& trading, Edit customer, const Value& lines);  // {kind, quantity} each

std::string notes(const GameState& state);  // for the handbook

std::string validation_error(const Value& record, Int day);
std::string client_error(const Value& customer);

}  // namespace StoryProgress
