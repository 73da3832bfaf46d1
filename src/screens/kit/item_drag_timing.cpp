#include "screens/kit/item_drag_timing.h"

namespace {

Int delay = ItemDragTiming::DEFAULT_MS;  // screens run on the main thread only

}  // namespace

Int ItemDragTiming::normalize(Int milliseconds) { return milliseconds == 0 ? 0 : DEFAULT_MS; }

Int ItemDragTiming::delay_ms() { return delay; }

void ItemDragTiming::set_delay_ms(Int milliseconds) { delay = normalize(milliseconds); }
