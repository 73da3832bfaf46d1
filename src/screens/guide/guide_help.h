// The telephone's page about all guidance: back to the course, or to any of the lessons.
#pragma once

class ShopFront;

namespace GuideHelp {

void open(ShopFront& front);

}  // namespace GuideHelp
