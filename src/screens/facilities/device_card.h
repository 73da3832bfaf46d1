// The devices of a facility, each on a card with its picture and what it holds: the tank and the fertilizer
// of a soil trough, the feeder and the bins of a cage. What is dropped on a card goes in.
//
//     auto& tank = FacilityPanels::device(cards, "water_tank", "水缸\n1.00 L / 6 L");
//     FacilityPanels::bind_device(front, tank, soil, "water");
#pragma once

#include <string>

#include "engine/label.h"
#include "screens/kit/drop_slot.h"

class ShopFront;

class DeviceCard : public DropSlot {
public:
    DeviceCard(const std::string& device, const std::string& text);

    Int facility = 0;  // to which it belongs
    void set_text(const std::string& text) { _text->set_text(text); }

protected:
    float content_width() const override;
    float content_height(float width) const override;

private:
    Control* _content;
    Label* _text;
};

namespace FacilityPanels {

// The picture is that of the device's kind ("water_tank", "feeder"); the card is called "Device_" and the
// kind.
DeviceCard& device(Control& parent, const std::string& kind, const std::string& text);

// What is dropped on it fills a device of ToolActions, at once. The page sees that by its own refresh.
void bind_device(ShopFront& front, DeviceCard& card, Int facility, const std::string& device);

// A bin of a cage or coop, "egg_bin" or "manure_bin", by which the card is called, too. A tap opens it.
DeviceCard& add_product_device(ShopFront& front, Control& parent, Int owner, const std::string& bin,
                               const std::string& text);

}  // namespace FacilityPanels
