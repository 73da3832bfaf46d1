// A page of the panel. It shows the world as it was when it was built, unless it can take in what has
// happened since.
#pragma once

#include "engine/containers.h"

class OutingPage : public Column {
public:
    using Column::Column;
    virtual bool refresh() { return false; }  // true: it shows the world as it is now
    virtual bool lets_go() { return true; }   // to another page; false: it plays something first
};
