// What happens to the town: a riot, a caravan, foul water. One event follows the other, with a few quiet days
// between them, for as long as the shop lasts; nothing the player does changes that. While one is on, it
// moves prices, what customers bring and want, and what is met on the roads.
//
// The calendar reaches a week ahead, but the player learns of an event only when it begins, unless a regular
// who likes him leaves word before, or he buys the news. It lies in the shop's record, as {events: [{id,
// kind, start, end, known, source, paid}], notices: [text], …}.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;
class Relationships;
class Trading;

struct WorldEvent {
    std::string kind, name;
    Int days = 0;
    Int price = 0;  // of the news that it will come, which is sold under this topic
    std::string topic;
    List places, contacts;  // where it is felt, and who warns of it
    std::string effect, advice;
};

namespace WorldEvents {

const WorldEvent& find(const KeyView& kind);  // a blank one for an unknown kind
inline const std::string& name(const KeyView& kind) { return find(kind).name; }

const Value& data(const GameState& state);
const Value& active(const GameState& state);  // today's, or nothing
std::string headline(const GameState& state);
inline constexpr const char* CALM = "营地平稳";  // how the headline begins when there is nothing to tell

// Keeps the calendar filled. A shop from before there were events has a few days until the first one.
void ensure(GameState& state, bool legacy = false);
// What the player hears today: it is kept among the notices, too. Asked again, it only tells what is new.
Lines advance(GameState& state, const Relationships& relationships);

// News of an event that nobody has told him of: {id, day, price, topic, start, error}, without an id when
// there is none. `buy_intel` wants the offer back as it was.
Dict preview_intel(const GameState& state);
bool sells_news(const Value& customer);
std::string buy_intel(GameState& state, const Value& expected);

// What it does (world_market.cpp).
double factor(const GameState& state, const std::string& kind, bool buying = true);  // to a price
void adjust_customers(Trading& trading);     // once each; again only to prices that were made anew
Int delivery_delay(const GameState& state);  // in days, of what is ordered by telephone now
bool affected(const GameState& state, const std::string& place);
double encounter(const GameState& state, const std::string& place, double usual);  // the chance to meet some

std::string validation_error(const Value& record, Int day);

}  // namespace WorldEvents
