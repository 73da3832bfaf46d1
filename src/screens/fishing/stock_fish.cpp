#include "screens/fishing/stock_fish.h"

#include <algorithm>
#include <cctype>

#include "engine/node.h"

namespace StockFish {

vec3 mouth(const Figure& fish) {
    const Model::Marker* marker = fish.model().marker("Mouth");
    return marker ? fish.pose.carried(marker->bone, marker->at) : vec3(1.5333f, -0.04375f, 0);
}

static void show_clip(Figure& fish, double time) {
    fish.pose.rest();
    if (const Model::Clip* clip = fish.model().clip("struggle"))
        fish.pose.show(*clip, std::fmod(time, clip->seconds));
}

static bool is_tail(std::string name) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name.find("tail") != std::string::npos;
}

void struggle(Figure& fish, double time, double strength) {
    show_clip(fish, time * (2.5 + 0.5 * (strength - 1)));
    const double power = std::lerp(0.9, 0.2, smooth_step(2.5, 4.5, time)) * strength;
    const auto& bones = fish.model().bones;
    for (int bone = 0; bone < std::ssize(bones); ++bone)
        if (is_tail(bones[static_cast<std::size_t>(bone)].name)) {
            const double bend = 0.48 * power * std::sin(24 * time - 0.7 * bone);
            fish.pose.turn(bone, fish.pose.turn(bone) * turn_about({0, 1, 0}, static_cast<float>(bend)));
        }
}

void twitch(Figure& fish, double share, double swell) {
    struct Part {
        const char* bone;
        double weight;
    };
    static constexpr Part PARTS[] = {
        {"Body", 0.22}, {"Spine", 0.3}, {"TailBase", 0.55}, {"TailMid", 0.8}, {"TailTip", 1}};
    show_clip(fish, share * 5.5);
    const quat rolls =
        turn_about({1, 0, 0}, static_cast<float>(0.12 * std::sin(share * 2 * PI * 5.5) * swell));
    double late = 0;
    for (const Part& part : PARTS) {
        const double bend = std::sin(share * 2 * PI * 7 - late) * part.weight * swell;
        if (const int bone = fish.model().bone(part.bone); bone >= 0)
            fish.pose.turn(bone, turn_about({0, 1, 0}, static_cast<float>(bend)) * rolls);
        late += 0.8;
    }
}

}  // namespace StockFish
