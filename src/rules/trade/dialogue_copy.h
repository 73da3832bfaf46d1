// What people say and what the shop tells the player: every line by its id, in one of its variants.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class Trading;

namespace DialogueCopy {

// The same customer says the same thing until the haggling goes on. A 【name】 in the line is replaced by the
// value of that name. "" for an id without lines.
std::string line(const std::string& id, const Value& client = Dict(), const Value& values = Dict(),
                 Int salt = 0);

// For what is heard every day: as `line`, from the customer at the counter, but not in the words that he used
// the last time, nor in those that somebody used just before. It counts as said.
std::string fresh_line(Trading& trading, const std::string& id, const Value& values = Dict());

// What a neighbour has on his lips when he comes in: content/greetings.tsv. Empty when he has nothing there.
const std::vector<std::string>& greetings(const std::string& contact, const std::string& occasion);

// The words that he is made with: what he has just been at, or a habit of his. When he says hello, they give
// way to others if he has used them before.
std::string hello(const std::string& contact, Int visit);

// What this contact says on an occasion: "normal", "familiar", "hobby", "buy" or "sell"; "" when he has
// nothing to say there. From a score of HIGH_AFFINITY on "normal" is "familiar".
std::string person(const Value& client, const std::string& slot, Int score = 0);

// What an ordinary customer says when he comes in, one text after the other: his hello, what he wants and
// what he brings. The first becomes his line.
List opening(Trading& trading, Edit client);
std::string buying_line(const Value& client);

// Haggling. The scenes go from 1, he finds the price wrong, to 7, his last offer.
enum class Scene { complaint = 1, counter, glad, reluctant, offended, leaving, last_counter };
std::string negotiate(const Value& client, const std::string& mode, Scene scene, Int amount = 0);
std::string agreed(const Value& client);  // the player has taken his counter-offer

}  // namespace DialogueCopy
