// The fisherman's commission. Once he knows the shopkeeper well he comes every three days, asks for one fish
// and leaves bait for it, for nothing. Whoever sells him that fish learns of two places at the estuary, can
// carry more fish, and gets the fisherman's own rod.
//
// He is an ordinary customer with the mark "fishing_bond". What has been agreed is the shop's record of the
// same name, which begins as he is greeted first. His gifts lie on the counter as offers that cost nothing: a
// save with one too many is refused, so whatever changes the record lays them out anew.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

namespace FishingBond {

inline constexpr const char* ROD_OFFER = "fishing_bond_rod";
extern const char* const THANKS;

Dict record(const GameState& state);  // empty before he has asked for anything
bool is_open(const Value& bond);      // he still waits for his fish
std::string target_name(const Value& bond);
bool accepts_fish(const Value& bond, const Value& item);
std::string drawn_by(const GameState& state, const std::string& bait);  // the fish that it draws now, or ""

bool active(const Value& customer);  // he comes because of it
void attach(Trading& trading);       // to the day's customers, when he is due
List greeting(Trading& trading);     // what he says first at the counter; none: as on any other day

// The gift that he has brought and that doesn't lie on the counter yet: "bait", "rod" or "".
std::string gift_due(const Trading& trading);
std::string apply(Trading& trading, const std::string& gift);  // lays it there
// How many units of an offer are free for a customer; -1 for any other offer.
Int free_limit(const Value& shop, const Value& customer, const Value& offer);
std::string purchase_error(const Trading& trading, const Value& offer, Int count);

void purchased(Trading& trading, const Value& lines);  // told by the counter, as is this:
void sold(Trading& trading, const Value& customer, const Value& item);

std::string validation_error(const Value& bond, Int day);

}  // namespace FishingBond
