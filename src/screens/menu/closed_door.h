// In place of the game when it can't begin: says why, and ends the program once that has been read.
#pragma once

#include "screens/kit/wood_dialog.h"

class ClosedDoor : public WoodDialog {
public:
    explicit ClosedDoor(const std::string& reason);
};
