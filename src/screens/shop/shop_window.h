// A window of something that stands in the shop, open beside others: a box's grid, the care of a herd. It is
// moved by its title, shows what changes, and goes when that thing goes. Of one thing there is one at a time:
// the next takes its place, and leads back to it.
#pragma once

#include <optional>
#include <string>

#include "engine/label.h"
#include "screens/kit/floating_frame.h"

class ShopFront;
class TouchActionButton;

class ShopWindow : public FloatingFrame {
public:
    // `owner` is the thing's uid; 0 for a grid that belongs to the shop.
    ShopWindow(ShopFront& front, std::string name, Int owner);

    const Int owner;
    virtual bool is_gone() const;
    virtual void refresh() = 0;  // as the world is now

    std::optional<Point> place;  // where it opens every time; the others come to their resting place

    // For ContainerWindows.
    void replace(ShopWindow* before);  // null: he has come from elsewhere
    ShopWindow* replaced() const { return _replaced.get(); }
    bool makes_way = false;  // for a page about what it shows, until that closes

    void notice(Notice notice) override;

protected:
    Row& add_title_bar(Control& column);
    void add_close(Row& bar);  // last, after what else stands there
    void set_heading(const std::string& heading);
    void stand_above_floor();  // opens there, to leave free what the player carries to it

    ShopFront& _front;

private:
    Label* _title = nullptr;
    TouchActionButton* _back = nullptr;
    bool _stands_above_floor = false;
    Weak<ShopWindow> _replaced;
};
