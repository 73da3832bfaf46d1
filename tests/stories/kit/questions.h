// Questions to be answered, and drop-down lists in the colours of every kind of page.
#pragma once

#include "engine/control.h"

void open_questions(Control& screen, std::function<void(const std::string&)> say);
