/*
 * Paints a fixed table of cloud pictures whose positions follow from the clock alone, so nothing
 * is stored between frames and any moment can be drawn directly. place() moves a bank along a loop
 * of 1280 units, and draw() paints it there and once more a full loop to the left.
 */
#include "screens/fishing/cloud_banks.h"

#include "screens/art/approved_art.h"

namespace CloudBanks {

namespace {

struct Kind {
    const char* picture;
    Size size;
    Color tint{0xffffff};
};
constexpr Kind STRATUS{"lake/cloud_stratus", {224, 56}, {0.96f, 0.98f, 1, 1}};
constexpr Kind CUMULUS{"lake/cloud_cumulus", {144, 80}};
constexpr Kind FRAGMENTS{"lake/cloud_fragments", {160, 64}};
constexpr Kind WISP{"lake/cloud_wisp", {224, 48}};

struct Bank {
    const Kind& kind;
    float scale, x, y;
    double speed;  // units a second
    float opacity;
    double phase;  // of its sway
    Size size() const { return {std::round(kind.size.x * scale), std::round(kind.size.y * scale)}; }
};
// Painted in this order, so later banks lie over earlier ones.
constexpr Bank BANKS[COUNT] = {
    {STRATUS, 1.5f, -235, -4, 7, 0.44f, 0},    {WISP, 1.5f, 290, -6, 4, 0.38f, 1.2},
    {CUMULUS, 1.5f, 105, -12, 13, 0.63f, 2.4}, {FRAGMENTS, 1.5f, -130, 20, 22, 0.52f, 3.1},
    {STRATUS, 2, 670, 7, 9, 0.38f, 0.8},       {CUMULUS, 2, 820, -20, 17, 0.55f, 1.9},
    {FRAGMENTS, 2, -490, 2, 26, 0.47f, 2.8},   {WISP, 1.25f, 600, 8, 5.5, 0.38f, 3.8},
};

constexpr float ROUND = 1280;          // the way until a bank comes round again
const Rect SKY{-240, -160, 960, 288};  // below it they would lie before the far shore

}  // namespace

bool prepare() {
    bool is_ready = true;
    // There is no early return, so all four pictures are asked for in the same call.
    for (const Kind* kind : {&STRATUS, &CUMULUS, &FRAGMENTS, &WISP})
        if (!ApprovedArt::prepare(kind->picture)) is_ready = false;
    return is_ready;
}

Point place(int bank, double clock) {
    const Bank& drifting = BANKS[bank];
    const double width = drifting.size().x;
    // Subtracting sin(phase) makes the sway zero at clock 0. It changes by at most 0.32 units a
    // second, less than the slowest bank's 4, so none drifts backwards.
    const double wind =
        drifting.speed * clock + 1.6 * (std::sin(0.2 * clock + drifting.phase) - std::sin(drifting.phase));
    // std::fmod keeps the sign, hence the correction below. The bank at -490 is 320 wide: at clock
    // 0 it gives -170, then 1110, and is placed at 790, while its copy stands at -490.
    const double gone = std::fmod(drifting.x + width + wind, ROUND);
    return {static_cast<float>(std::round((gone < 0 ? gone + ROUND : gone) - width)), drifting.y};
}

void draw(Canvas& canvas, double clock) {
    canvas.save();
    canvas.clip(SKY);
    for (int bank = 0; bank < COUNT; ++bank) {
        const Bank& drifting = BANKS[bank];
        const Picture picture = ApprovedArt::resource(drifting.kind.picture);
        const Color tint = drifting.kind.tint.faded(drifting.opacity);
        const Point at = place(bank, clock);
        canvas.picture(picture, {at, drifting.size()}, tint, {});
        // In a wide window it comes in at the left before it has left at the right.
        canvas.picture(picture, {at - Point{ROUND, 0}, drifting.size()}, tint, {});
    }
    canvas.restore();
}

}  // namespace CloudBanks
