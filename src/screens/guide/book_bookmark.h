// A bookmark of cloth that hangs out of the handbook. The one of the part that lies open comes out farther.
#pragma once

#include "screens/kit/touch_action_button.h"

class BookBookmark : public TouchActionButton {
public:
    static constexpr Size SIZE{64, 54};
    BookBookmark(const std::string& part, Color cloth, bool selected, std::string name);

protected:
    void draw(Canvas& canvas) override;

private:
    Color _cloth;
    bool _selected;
};
