// What the goods on show do: they draw the neighbours who want them, or something like them.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;
struct Persona;

namespace SignAttraction {

bool is_on_show(const GameState& state, const Value& item);
List goods(const GameState& state);  // on show, each kind once

// How much of what somebody wants he sees in something on show: 100 the thing itself, 30 a relative, 10 one
// of its category, 0 nothing.
inline constexpr Int SAME = 100;
Int match_kind(const std::string& wanted, const std::string& shown);
Int score(const Persona& persona, const List& shown);  // 0 to 120

// The best drawn of them; who is drawn alike comes in turn, from `start` on.
using Personas = std::vector<const Persona*>;
Personas pick(const Personas& pool, const List& shown, Int start, Int count);
std::string wanted(const Persona& persona, const List& shown, const std::string& otherwise);

}  // namespace SignAttraction
