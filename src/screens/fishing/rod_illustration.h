// A rod as it lies across a page: its picture stands upright on a grid.
#pragma once

#include "base/value.h"
#include "engine/picture_view.h"

class RodIllustration : public PictureView {
public:
    RodIllustration(const Value& rod, Size room);
};
