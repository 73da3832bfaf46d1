// The system's clipboard. Without a window the game has one of its own.
#pragma once

#include <string>

namespace Clipboard {

std::string text();
void set_text(const std::string& text);

}  // namespace Clipboard
