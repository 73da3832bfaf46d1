// The places where one fishes, and the man who lives there: he takes a fish for a present, but buys none.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace FishingStation {

inline constexpr char PLACE_ID[] = "fishing_station";
inline constexpr char CONTACT_ID[] = "fisher_han";

std::string title(const std::string& place);
std::string description(const std::string& place);

bool at_station(const DayCycle& shop);           // or at one of the estuary places
std::string access_error(const DayCycle& shop);  // why he can't fish there now, or ""

// Presents are given in the tackle shop, out of the bag that he carries. The quote is what the player sees,
// and `gift` wants it back as it was: {error, uid, value, base_gain, friendship_gain, score_before,
// score_after, contact, day, item}.
std::string gift_access_error(const DayCycle& shop);
Dict gift_quote(const DayCycle& shop, Int fish);
std::string gift(DayCycle& shop, const Value& expected);

}  // namespace FishingStation
