// The story of the street, told at the counter in eight pieces: the watchman's lamp, the courier who sees it,
// the radio, and the caravan that comes over it. The shop's record "street_story" knows what was told.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

namespace StoryProgress {

Edit data(GameState& state);  // made when it is missing
bool ready(const GameState& state, const std::string& node);
Int radio_stage(const GameState& state);

void attach(Trading& trading);  // lets one of today's customers tell the next piece

// What a customer says instead of his greeting, if he has a piece to tell; then it counts as told.
List greeting(Trading& trading, Edit customer);
void sold(Trading& trading, Edit customer, const Value& lines);  // {kind, quantity} each

std::string notes(const GameState& state);  // for the handbook

std::string validation_error(const Value& record, Int day);
std::string client_error(const Value& customer);

}  // namespace StoryProgress
