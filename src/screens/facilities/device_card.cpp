/*
 * Builds the cards of a facility's devices and connects them with the rules. A card starts as
 * picture and text; bind_device() then gives it the facility and the two drop handlers, while
 * add_product_device() makes one that opens a bin when tapped. The handlers look at the game state
 * when they run and not when they are bound. They hold the front by reference, so it must outlive
 * the cards.
 */
#include "screens/facilities/device_card.h"

#include "engine/containers.h"
#include "engine/picture_view.h"
#include "rules/facilities/tool_actions.h"
#include "rules/livestock/animal_products.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

static constexpr Size PICTURE{85, 85};
// Laid around the content by fill() and added again by hand when the card is measured, so both
// must use the same sides. Across, that makes 8 + 8 = 16 on top of the content's least width.
static const Sides EDGE{8, 8, 8, 8};

// The interior picture is preferred; the shop's texture stands in when there is none.
static Picture picture_of(const std::string& device) {
    Picture inside = ApprovedArt::interior(device);
    return inside.empty() ? ShopArt::texture(device) : inside;
}

DeviceCard::DeviceCard(const std::string& device, const std::string& text) : DropSlot("Device_" + device) {
    across = Fit::expand();
    auto& content = add<Column>(4.f);
    content.fill(EDGE);
    content.add<PictureView>(picture_of(device), PICTURE).across = Fit::center();
    _content = &content;
    _text = &content.add<Label>(text, Font{15});
    _text->wrap();
    _text->align = Align::center;
}

float DeviceCard::content_width() const { return _content->least_width() + EDGE.left + EDGE.right; }

// Wrapped text grows taller as the card gets narrower, so the content is measured at the width
// left inside the margins: a card 120 wide asks for the height at 104.
float DeviceCard::content_height(float width) const {
    return _content->least_height(width - EDGE.left - EDGE.right) + EDGE.top + EDGE.bottom;
}

DeviceCard& FacilityPanels::device(Control& parent, const std::string& kind, const std::string& text) {
    return parent.add<DeviceCard>(kind, text);
}

void FacilityPanels::bind_device(ShopFront& front, DeviceCard& card, Int facility,
                                 const std::string& device) {
    card.facility = facility;
    // An empty answer from device_plan() lets the payload through; anything else refuses it.
    card.check_drop = [&front, facility, device](const Value& payload) {
        return front.can_act() &&
               ToolActions::device_plan(front.game.state, payload, facility, device).empty();
    };
    // Asks can_act() again, since that may have changed after the check. What fill_device()
    // returns is shown as it is; if the front can't act, the game's obstacle is shown, or the busy
    // text when there is none.
    card.accept_drop = [&front, facility, device](const Value& payload) {
        const std::string obstacle = front.game.obstacle();
        front.toast(front.can_act()    ? ToolActions::fill_device(front.game.state, payload, facility, device)
                    : obstacle.empty() ? Main::BUSY
                                       : obstacle);
    };
}

// Those of old shops are widened, and new ones made, when somebody looks for the first time.
static void open_bin(ShopFront& front, Int owner, const std::string& bin) {
    if (!front.can_act()) return;
    GameState& state = front.game.state;
    // ensure() may alter the inventories, so they are kept from before and compared afterwards.
    // That way changed() is called when a bin was made or widened, and not for a mere look inside.
    const Value before = state.inventories;
    const std::string inventory = AnimalProducts::ensure(state, owner, bin);
    if (!(state.inventories == before)) state.changed();
    front.windows.open_container_window(inventory);
}

DeviceCard& FacilityPanels::add_product_device(ShopFront& front, Control& parent, Int owner,
                                               const std::string& bin, const std::string& text) {
    DeviceCard& card = device(parent, bin, text);
    // Takes the place of the "Device_" name the card was built with, so the bin is found by its
    // own name.
    card.name = bin;
    card.facility = owner;
    card.on(card.pressed, [&front, owner, bin] { open_bin(front, owner, bin); });
    return card;
}
