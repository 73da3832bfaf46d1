#include "screens/expedition/exploration_scenery.h"

#include "base/content.h"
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

static std::string file_of(const std::string& scene) { return "scenes/" + scene; }

Picture scene(const std::string& key) {
    return key.empty() ? Picture() : ApprovedArt::resource(file_of(key));
}
bool prepare(const std::string& key) { return key.empty() || ApprovedArt::prepare(file_of(key)); }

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
    const std::string& key = area["scene"];
    const std::vector<float> mark = Pictures::numbers(file_of(key), own_name(point["id"]));
    const Size whole = mark.size() == 2 ? scene(key).size() : Size();
    if (whole.x > 0 && whole.y > 0) return {mark[0] / whole.x, mark[1] / whole.y};
    return point["position"].is_point() ? point["position"].point() : Point{0.5f, 0.5f};
}

}  // namespace ExplorationScenery
