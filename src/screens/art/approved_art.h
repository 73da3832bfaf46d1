// Pictures by their exact key ("portraits/linlan"), and the looks that animals, plants and enemies take on.
// For anything that lies on a grid, ask ShopArt.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/picture_view.h"

namespace ApprovedArt {

Picture texture(const std::string& key);    // empty when there is none
Picture interior(const std::string& kind);  // a look into a device or a box

std::string item_key(const Value& item);

// Large pictures, which lie in files of their own and are forgotten when nobody has shown them for long; see
// PictureCache. Packed ones are found, too.
Picture resource(const std::string& path);
bool prepare(const std::string& path);  // true as soon as `resource` has nothing to wait for

// An enemy ({kind, id}): whom it is drawn as, and its strip in ApprovedArtManifest. Some kinds have two
// looks.
std::string look(const Value& enemy);
std::string run_key(const Value& enemy);
Picture enemy_preview(const std::string& strip);  // the enemy standing still

// Shows it as a whole, as large as fits; as high as said and as wide as the parent lets it be.
PictureView& picture(Node& parent, Picture shown, float height);

}  // namespace ApprovedArt
