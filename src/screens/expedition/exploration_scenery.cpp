#include "screens/expedition/exploration_scenery.h"

#include "screens/art/approved_art.h"

namespace ExplorationScenery {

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

// What the jeweller's can be searched for looks like itself, everything else like what lies there.
Picture icon(const Value& point) {
    struct Mark {
        std::string_view what, picture;
    };
    static constexpr Mark MARKS[] = {{"jewelry_store_0_0", "display_case"},
                                     {"jewelry_store_0_1", "drawer"},
                                     {"jewelry_store_0_2", "packaging"},
                                     {"jewelry_store_1_0", "workbench"},
                                     {"jewelry_store_1_1", "jewelry_case"},
                                     {"jewelry_store_1_2", "material"},
                                     {"jewelry_store_2_0", "safe"},
                                     {"jewelry_store_2_1", "jewelry_case"},
                                     {"jewelry_store_2_2", "file_cabinet"},
                                     {"luxury", "jewelry_case"},
                                     {"tobacco", "smoke"}};
    for (const std::string& what : {own_name(point["id"]), point["category"].text()}) {
        const auto* mark = std::ranges::find(MARKS, what, &Mark::what);
        const std::string key = "search/" + (mark == std::end(MARKS) ? what : std::string(mark->picture));
        if (const Picture picture = ApprovedArt::texture(key); !picture.empty()) return picture;
    }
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
