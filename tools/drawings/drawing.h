#pragma once
#include <cairo.h>
#include <string>

#include "box.h"

// A vector drawing, ready to be painted in any size.
class Drawing {
public:
    explicit Drawing(const std::string& text);  // throws std::runtime_error when it is none
    ~Drawing();
    Drawing(const Drawing&) = delete;

    Box extent() const;
    // All of it, or the group of this name only.
    void render(cairo_t* cairo, double width, double height, const std::string& group = "") const;

private:
    struct _RsvgHandle* _handle;
};

// Puts in what a drawing takes from the files of its folder's parts/. Throws std::runtime_error when it names
// a part or a colour that doesn't exist.
void paste_parts(std::string& drawing, const std::string& folder);
