// What the places of the town look like: from outside, and the rooms in them with what can be searched there.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/picture_view.h"

namespace ExplorationScenery {

Picture texture(const std::string& place);  // from outside; a street when it has no picture of its own
// As wide as its place, and so high; what doesn't fit is cut off.
PictureView& add_to(Node& parent, const Picture& picture, float height);

std::string scene_key(const Value& area);
Picture scene(const Value& area);  // what one sees in it; empty when nothing is drawn
bool prepare(const Value& area);   // fetches it ahead; true when it is there

// The mark on what can be searched, and where it stands: in shares of the scene's width and height.
Picture icon(const Value& point);
Point point_position(const Value& area, const Value& point);

}  // namespace ExplorationScenery
