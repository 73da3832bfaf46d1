// The card of a way to a camp or a wholesaler has three frames: what is dealt in there, the way, and its
// dangers.
#pragma once

#include <string>

#include "base/value.h"

class Column;
class ExplorationPanel;

namespace WayFrames {

Column& add(Column& rows, const std::string& name);

void add_wanted(Column& frame, const Value& call);  // the goods that a camp takes, and how many
void add_cost(Column& frame, const ExplorationPanel& panel, const Value& quote);  // with what keeps him
void add_dangers(Column& rows, const ExplorationPanel& panel, const Value& call, const std::string& vehicle);

}  // namespace WayFrames
