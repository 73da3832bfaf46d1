// What happened tonight, line by line on ruled paper.
#pragma once

#include "engine/containers.h"
#include "engine/scroll_area.h"

class Notebook : public ScrollArea {
public:
    Notebook();
    void write(const std::string& text);

protected:
    void draw(Canvas& canvas) override;

private:
    Column& _lines;
};
