// What the screens ask of fishing until it comes.
#pragma once

class DayCycle;

namespace ToCome {

// Whether he stands at the water with his rod. Back in the hut he doesn't.
inline bool fishing(const DayCycle& /*day*/) { return false; }

}  // namespace ToCome
