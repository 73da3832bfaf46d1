// His field: one trough, watered from the rain barrel. What it gives is sold like everything else.
#include "rules/day/explore_action.h"
#include "rules/facilities/tool_actions.h"
#include "rules/facilities/water_pit.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/field_care.h"
#include "shopkeeper.h"

static constexpr Int POOR_SOIL = 40;

void Shopkeeper::_lay_out_a_field() {
    const auto put_down = [this](const char* kind, Int quantity, const Dict& properties = {}) {
        return _state().add_item(kind, "shop", _state().first_space(kind, "shop"), quantity, properties);
    };
    for (const auto& [kind, quantity] : {std::pair{"soil", 1}, {"water_pit", 1}, {"sickle", 1}, {"seed", 5}})
        if (_state().first_of(kind) == 0 && put_down(kind, quantity) == 0) _must("the field", kind);
    _bottle = put_down("water_2l", 1, {{"liquid_ml", 0}});
}

bool Shopkeeper::_is_for_the_field(const Value& item) const {
    return item["uid"] == _bottle || item["kind"] == "sickle" || Farming::is_fertilizer(item["kind"]);
}

// The harvest goes into the crate, or waits: the floor is for customers and parcels.
void Shopkeeper::_tend_the_field() {
    const Int soil = _state().first_of("soil");
    const std::string crate = _state().inner_id(_state().first_of("crate"));
    const std::vector<Value> plants = _shop->farming.crops(soil);
    for (const Value& plant : plants) {
        if (!Farming::ripe(plant)) continue;
        const Dict choice{{"crop", plant["uid"]}, {"destination", crate}};
        _has_room("the harvest", explore_action(_cycle(), _store, "harvest_crop", choice));
    }
    for (const Crop& crop : Crops::all()) ShopBulkActions::sow(_state(), soil, crop.seed);
    if (!_shop->farming.crops(soil).empty()) _water(soil);
}

// He carries the rain over in a bottle of his own, and spreads what dung and fertilizer there is.
void Shopkeeper::_water(Int soil) {
    const Int barrel = _state().first_of("water_pit");
    const Dict bottle{{"type", "shop_item"}, {"uid", _bottle}, {"source", "shop"}};
    if (WaterPit::error(_state(), barrel, _bottle).empty())
        _must("taking water",
              explore_action(_cycle(), _store, "pit_take", Dict{{"pit", barrel}, {"vessel", _bottle}}));
    if (ToolActions::device_plan(_state(), bottle, soil, "water").empty())
        _must("watering", ToolActions::fill_device(_state(), bottle, soil, "water"));
    const Dict plan = ShopBulkActions::fertilizer_preview(_state(), {soil});
    if (_state().item(soil)["state"]["fertility"].whole() < POOR_SOIL && plan["error"] == "")
        _must("fertilizing", explore_action(_cycle(), _store, "bulk_fertilize", plan));
}
