// The handbook, which opens from the notebook in the shop: how things are done, what there is in the world,
// whom the shop knows and what the town thinks of it. Bookmarks lead to the first page of each part.
//
// A page behind these is a function in a file of its subject, as everywhere, that takes its frame from here:
//
//     Column& page = BookMenu::section(front, BookMenu::Tab::relations, "街坊近况");
//     front.label(page, StoryProgress::notes(front.game.state), 17);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "screens/business/phone_menu.h"

class Column;
class Control;
class Picture;
class ShopFront;
class TouchActionButton;

namespace BookMenu {

void home(ShopFront& front);           // "指南": book_guides.cpp
void collections(ShopFront& front);    // "图鉴": book_codices.cpp
void relationships(ShopFront& front);  // "关系"
void reputation(ShopFront& front);     // "声望"

enum class Tab { guides, codices, relations, reputation };
using PhoneMenu::WayBack;

Column& first_page(ShopFront& front, Tab tab);
// Behind a first page. Its own button leads there, or where `way` says, and stands on top or at the foot; the
// phone's back button leads to the first page in any case.
Column& section(ShopFront& front, Tab tab, const std::string& caption, const WayBack& way = {});
Column& section_with_foot(ShopFront& front, Tab tab, const std::string& caption, const WayBack& way);
// Behind a section, or opened from outside: both buttons lead the same way.
Column& detail(ShopFront& front, Tab tab, const std::string& caption, const WayBack& way);

// What they list: a picture in so much room, and what it is called.
TouchActionButton& entry(ShopFront& front, Control& list, const Picture& picture, float height,
                         const std::string& caption, const std::string& name, std::function<void()> open);
// Above a list: which part of it is shown.
void picker(ShopFront& front, const std::vector<std::string>& choices, const std::string& chosen,
            std::function<void(const std::string&)> choose);

}  // namespace BookMenu
