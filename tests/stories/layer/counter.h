// At the counter: a guest who talks, and everything that a player presses, pulls, chooses or writes with.
#pragma once

#include "notebook.h"

void build_counter(Control& page, Notebook& notes);
