// Below a list on one of the counter's pages: the buttons that turn to its next part.
#pragma once

#include <functional>

#include "screens/kit/page_turner.h"

class Control;
class ShopFront;

namespace PageButtons {

// None where one page is enough. `turned` shows the list anew.
void add(ShopFront& front, Control& parent, PageTurner& turner, const std::function<void()>& turned);

}  // namespace PageButtons
