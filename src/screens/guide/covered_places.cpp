#include "screens/guide/covered_places.h"

#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "engine/scene.h"
#include "rules/items/item_catalog.h"
#include "screens/day/main.h"
#include "screens/guide/places.h"
#include "screens/map/map_pin.h"
#include "screens/shop/shop_front.h"

// For each unit of area.
static constexpr float TITLE = 1000, LAID_OVER = 100, BUTTON = 10, THING = 5, WORDS = 3, CELLS = 2,
                       PICTURE = 0.5f;
static constexpr float GAP = 4;       // between two that are laid over the game
static constexpr float HEADING = 20;  // the size in which a page's title is written, and the cash

CoveredPlaces::CoveredPlaces(ShopFront& front, Control& card) {
    card.move(Scene::get().size());
    const std::vector<FloatingFrame*> windows = front.open_windows();
    _collect(front.game, windows.empty() ? 1 : 0.1f);
    for (const FloatingFrame* window : windows) add(window->title(), TITLE);
    for (const char* name : {"ShopHint", "ContextGuideCard"})
        if (const Control* other = Places::shown(front.game, name); other && other != &card)
            add(other->window_rect().grown(GAP), LAID_OVER);
}

void CoveredPlaces::add(Rect place, float weight) {
    if (Places::area(place) > 0) _covered.push_back({place, weight});
}

float CoveredPlaces::cost(Rect place) const {
    float cost = 0;
    for (const auto& [covered, weight] : _covered) cost += weight * Places::area(place.shared_with(covered));
    return cost;
}

void CoveredPlaces::_collect(const Node& node, float share) {
    const Control* control = node.as_control();
    if (control && !control->visible()) return;
    const auto add_seen = [&](Rect place, float weight) {  // what lies under a page is covered already
        if (Scene::get().is_reached(*control, place.center())) add(place, weight);
    };
    if (dynamic_cast<const FloatingFrame*>(control)) share = 1;
    if (const auto* grid = dynamic_cast<const ShopGrid*>(control)) {
        const Rect cells = grid->window_rect();
        add_seen(cells, CELLS * share);
        add_seen({cells.position, {cells.size.x, cells.size.y / 2}}, CELLS * share);  // it fills from the top
        for (const Value& thing : grid->entries())
            add_seen(Places::on_grid(*grid, {thing["x"].whole(), thing["y"].whole()},
                                     ItemCatalog::item_footprint(thing)),
                     THING);
    }
    if (dynamic_cast<const Button*>(control) || dynamic_cast<const MapPin*>(control))
        add_seen(control->window_rect(), BUTTON * share);
    else if (const auto* label = dynamic_cast<const Label*>(control); label && !label->text().empty())
        add_seen(control->window_rect(),
                 share * (label->style[&LabelLook::font].size >= HEADING ? TITLE : WORDS));
    else if (dynamic_cast<const ProgressBar*>(control))
        add_seen(control->window_rect(), WORDS * share);
    else if (dynamic_cast<const PictureView*>(control))
        add_seen(control->window_rect(), PICTURE * share);
    for (const auto& child : node.children()) _collect(*child, share);
}
