#include "screens/menu/picture_card.h"

#include "engine/containers.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "screens/kit/facility_button_style.h"

PictureCard::PictureCard(const Picture& picture, const std::string& caption, const std::string& name,
                         bool chosen)
    : TouchActionButton("", name) {
    using FacilityButtonStyle::Role;
    FacilityButtonStyle::apply(*this, chosen ? Role::primary : Role::secondary);
    across = Fit::expand();
    auto& inside = add<Column>(0.f);
    inside.fill({6, 6, 6, 8});
    auto& shown = inside.add<PictureView>(picture);
    shown.set_scaling(PictureView::Scaling::fitted);
    shown.down = Fit::expand();
    inside.add<Label>(caption, Font{15}).align = Align::center;
}

Label& PictureCard::add_note(const std::string& text, Align side, const std::string& name) {
    static const Box PLATE = Box::flat({0x252b22, 0.93f}, 0xa28e60, 1, 0, {4, 0});
    auto& row = add<Row>(0.f);
    row.stretch({0, 0, 1, 0}, {5, 5, -5, 25});
    row.align = side;
    auto& label = row.add<Label>(text, Font{14}, name);
    label.style->box = PLATE;
    return label;
}
