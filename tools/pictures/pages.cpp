#include "pages.h"

#include <algorithm>
#include <stdexcept>

static constexpr int LARGEST = 2048;  // what every phone's graphics take
static constexpr int PADDING =
    2;  // clear pixels between neighbours, or they bleed into each other when shrunk

// Shelves from the tallest pictures to the lowest waste little, as most pictures have one of a few heights.
Pages::Pages(const std::map<std::string, Picture>& pictures) {
    std::vector<std::pair<std::string, const Picture*>> order;
    for (const auto& [name, picture] : pictures) {
        if (std::max(picture.width, picture.height) + 2 * PADDING > LARGEST)
            throw std::runtime_error(name + " is too large for a page");
        order.emplace_back(name, &picture);
    }
    std::sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
        return std::pair(-a.second->height, a.first) < std::pair(-b.second->height, b.first);
    });

    int page = 0, x = PADDING, y = PADDING, shelf = 0;
    std::vector<int> heights{0};
    for (const auto& [name, picture] : order) {
        if (x + picture->width + PADDING > LARGEST) x = PADDING, y += shelf + PADDING, shelf = 0;
        if (y + picture->height + PADDING > LARGEST) ++page, x = y = PADDING, shelf = 0, heights.push_back(0);
        _spots[name] = {page, {x, y, picture->width, picture->height}};
        x += picture->width + PADDING;
        shelf = std::max(shelf, picture->height);
        heights.back() = y + shelf + PADDING;
    }
    for (int height : heights) _pages.emplace_back(LARGEST, height);
    for (const auto& [name, picture] : pictures)
        _pages[size_t(spot(name).page)].lay(picture, spot(name).box.x, spot(name).box.y);
}

void Pages::write(const std::string& folder) const {
    for (size_t i = 0; i < _pages.size(); ++i)
        png::write(_pages[i], folder + "page-" + std::to_string(i) + ".png");
}
