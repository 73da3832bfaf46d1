// Whatever can be searched, a finger can reach: in every room of every place, on any screen.
#include <gtest/gtest.h>

#include "engine/scene.h"
#include "rules/expedition/exploration_regions.h"
#include "screens/expedition/exploration_route_view.h"

TEST(ExplorationRouteView, has_every_point_in_reach) {
    // A tall window and a wide one as well as the smallest, since the points may land elsewhere in
    // each.
    for (const Size window : {Size{480, 860}, Size{480, 1067}, Size{960, 860}}) {
        for (const auto& [place, walk] : ExplorationRegions::areas().dict()) {
            for (Int number = 0; number < walk.size(); ++number) {
                const Dict area = ExplorationRegions::room(std::string(place.text()), number);
                Scene scene(window);
                auto& page = scene.root().add<ExplorationRouteView>(ExplorationRouteView::Room{
                    .place = "旧公寓", .area = area, .points = area["points"], .hint = "似乎没多少人来过。"});
                // The area button, the note and the opened selection all take room on the page or
                // lie over it, so the points are tested in the crowded case.
                page.add_area(1, "10分钟\n未搜1 待取2", [] {});
                page.add_note("背包放不下，先腾出些空位。");
                page.open_selection().set_least_size({0, 48});  // another point, asked about
                for (const Value& point : area["points"].list()) {
                    const std::string name = "SearchPoint_" + point["id"].text();
                    const Control* mark = page.find_below<Control>(name);
                    ASSERT_TRUE(mark) << name;
                    // The four corners of a square of 40 by 40 about the centre of the mark,
                    // roughly a fingertip. Testing only the centre would miss a neighbour that
                    // covers the edge.
                    for (const Point corner : {Point{-20, -20}, {20, -20}, {-20, 20}, {20, 20}}) {
                        const Control* met = scene.control_at(mark->window_rect().center() + corner);
                        // A child of the mark may take the touch too, and hitting nothing counts
                        // as covered.
                        EXPECT_TRUE(met && met->is_inside(*mark))
                            << name << " in a window of " << window.x << " x " << window.y
                            << " is covered by " << (met ? met->name : "");
                    }
                }
            }
        }
    }
}
