#include "screens/kit/material_quantity.h"

#include "base/text.h"
#include "engine/label.h"

static constexpr float BADGE_HEIGHT = 18, ICON_INSET = 4, BELOW_ICON = 17;
static constexpr Int MOST_LARGE_LETTERS = 7;
static constexpr float OVERHANG = 2;     // beyond the slot, on both sides
static constexpr float MOST_WIDTH = 52;  // or it would run into the next slot's badge

static Font font_for(const std::string& text) {
    Font font{length_of(text) > MOST_LARGE_LETTERS ? 11.f : 12.f};
    while (font.width_of(text) > MOST_WIDTH) font.size -= 0.5f;
    return font;
}

void MaterialQuantity::decorate(Control& slot, Int available, Int required, const std::string& unit) {
    bool enough = available >= required;
    if (auto* icon = slot.find<Control>("MaterialIcon")) {
        icon->set_opacity(enough ? 1 : available > 0 ? 0.5f : 0.26f);
        icon->fill({ICON_INSET, ICON_INSET, ICON_INSET, BELOW_ICON});
    }
    std::string text =
        required > 0 ? format_text("%d/%d%s", available, required, unit) : format_text("×%d", available);
    auto& badge = slot.add<Label>(text, "MaterialQuantity");
    badge.align = badge.align_down = Align::center;
    badge.stretch({0, 1, 1, 1}, {-OVERHANG, -BADGE_HEIGHT, OVERHANG, 0});
    badge.style = {.font = font_for(text),
                   .color = enough ? 0xcfe0bf : 0xe8c390,
                   .outline = 0x17241e,
                   .outline_width = 3};
}
