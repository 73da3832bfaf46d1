#include "screens/expedition/exploration_scenery.h"

#include <map>

#include "base/content.h"
#include "base/text.h"
#include "screens/art/approved_art.h"

namespace ExplorationScenery {

static const Content::Once<Dict> OWN_MARKS([] {
    return Content::texts("search_points.tsv", "point", "mark");
});

Picture texture(const std::string& place) {
    const Picture own = place.empty() ? Picture() : ApprovedArt::resource("sites/" + place);
    return own.empty() ? ApprovedArt::resource("sites/street") : own;
}

PictureView& add_to(Node& parent, const Picture& picture, float height) {
    auto& view = parent.add<PictureView>(picture, "ExplorationScenery");
    view.set_scaling(PictureView::Scaling::covering);
    view.set_least_size({0, height});
    return view;
}

// Pictures of areas that don't show their scene's, by the area's id.
static const Content::Once<Dict> OWN_PICTURES([] {
    Dict pictures;
    std::map<std::string, Int> areas;
    for (const Content::Row& row : Content::Table("areas.tsv")) {
        const std::string& place = row.text("place");
        const std::string id = format_text("%s_%d", place, areas[place]++);
        if (!row.is_empty("picture")) pictures.set(id, row.text("picture"));
    }
    return pictures;
});

std::string scene_key(const Value& area) {
    const std::string &own = (*OWN_PICTURES)[area["id"]], &scene = area["scene"];
    return "scenes/" + (own.empty() ? scene : own);
}

Picture scene(const Value& area) {
    return area["scene"].text().empty() ? Picture() : ApprovedArt::resource(scene_key(area));
}
bool prepare(const Value& area) {
    return area["scene"].text().empty() || ApprovedArt::prepare(scene_key(area));
}

// As its set of points calls it. The areas put their own id before that.
static std::string own_name(const std::string& point) {
    const std::size_t place = point.find_first_of("0123456789");
    const std::size_t end = place == std::string::npos ? place : point.find('_', place);
    return end == std::string::npos ? point : point.substr(end + 1);
}

static std::string mark_of(const std::string& category) {
    if (category == "luxury") return "jewelry_case";
    return category == "tobacco" ? "smoke" : category;
}

Picture icon(const Value& point) {
    for (const std::string& mark : {(*OWN_MARKS)[own_name(point["id"])].text(), mark_of(point["category"])})
        if (const Picture picture = ApprovedArt::texture("search/" + mark); !picture.empty()) return picture;
    return ApprovedArt::texture("search/misc");
}

Point point_position(const Value& area, const Value& point) {
    const std::vector<float> mark = Pictures::numbers(scene_key(area), own_name(point["id"]));
    const Size whole = mark.size() == 2 ? scene(area).size() : Size();
    if (whole.x > 0 && whole.y > 0) return {mark[0] / whole.x, mark[1] / whole.y};
    return point["position"].is_point() ? point["position"].point() : Point{0.5f, 0.5f};
}

}  // namespace ExplorationScenery
