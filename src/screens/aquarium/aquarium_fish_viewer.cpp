#include "screens/aquarium/aquarium_fish_viewer.h"

#include "engine/label.h"
#include "screens/aquarium/aquarium_view.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/touch_action_button.h"

static constexpr float SHOWN_HEIGHT = 4.2f;
static constexpr float POST = 3.22f;  // nothing is seen beyond

AquariumPan::AquariumPan(std::shared_ptr<World> tank) : WorldView(std::move(tank), "AquariumPan") {
    handles_pointer_pan = true;
    camera().height = SHOWN_HEIGHT;
    _look_at(0);
}

float AquariumPan::_shown_width() const { return SHOWN_HEIGHT * size().x / std::max(1.f, size().y); }

void AquariumPan::_look_at(float x) {
    const float farthest = std::max(0.f, POST - _shown_width() / 2);
    AquariumView::look_into(camera(), std::clamp(x, -farthest, farthest));
    refresh();
}

void AquariumPan::notice(Notice notice) {
    if (notice == Notice::resized) _look_at(middle());
    WorldView::notice(notice);
}

void AquariumPan::pointer(PointerEvent& event) {
    const Hand hand{event.kind, event.index};
    switch (event.phase) {
        case PointerPhase::pressed:
            if (!_held_by && event.button == 0) _held_by = hand;
            break;
        case PointerPhase::moved:
            if (_held_by != hand) return;
            _look_at(middle() - event.movement.x / std::max(1.f, size().x) * _shown_width());
            break;
        case PointerPhase::released:
        case PointerPhase::canceled:
            if (_held_by == hand) _held_by.reset();
            break;
        case PointerPhase::wheel:
            return;
    }
    event.handled = true;
}

AquariumFishViewer::AquariumFishViewer(std::shared_ptr<World> tank)
    : Layer(AquariumView::LAYER, "AquariumFishViewer") {
    touch = Touch::stop;
    auto& page = add<Column>(10.f);
    page.fill({16, 16, 16, 16});
    auto& bar = page.add<Row>(10.f);
    auto& title = bar.add<Label>("家用鱼缸", Font{24});
    title.fill_row();
    title.style->color = ShopMenuStyle::GOLD;
    auto& out = bar.add<TouchActionButton>("退出观看", "LeaveViewer");
    ShopMenuStyle::action(out);
    out.set_least_size({100, 44});
    out.on_later(out.pressed, [this] { closed(); });
    page.add<AquariumPan>(std::move(tank)).down = Fit::expand();
    auto& hint = ShopMenuStyle::add_line(page, "左右滑动查看鱼缸", ShopMenuStyle::MUTED);
    hint.align = Align::center;
}

bool AquariumFishViewer::back() {
    closed();
    return true;
}

void AquariumFishViewer::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, 0x10191d); }
