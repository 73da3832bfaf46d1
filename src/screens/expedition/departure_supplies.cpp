#include "screens/expedition/departure_supplies.h"

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/trips/carried.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/goods_scroll.h"
#include "screens/kit/item_drag.h"

static constexpr float WIDTH = 456, GRID_WIDTH = 432;
static constexpr float GREATEST_CELL = 44, LEAST_LIST = 100;
static constexpr float LINE = 22;  // of a notice

namespace {

// What it is dropped on becomes a step of the draft.
class DepartureSupplyGrid : public IllustratedGrid {
public:
    DepartureSupplyGrid(DepartureLoadout& draft, std::string vehicle, std::string& refusal, std::string name)
        : IllustratedGrid(std::move(name)),
          _draft(draft),
          _vehicle(std::move(vehicle)),
          _last_refusal(refusal) {}

protected:
    Judgement judge(Cell pointed, const Value& payload) const override {
        const Value& item = _draft.state.item(payload["uid"].whole());
        if (payload["type"] != "shop_item" || item.is_nothing()) return {};
        const std::string refusal = _draft.arrange_error(_step(pointed, payload));
        if (!refusal.empty()) _last_refusal = refusal;
        return {area(landing(pointed, payload), ItemCatalog::item_footprint(item)), refusal.empty(),
                refusal.empty()};
    }

    std::string carry_out(Cell pointed, const Value& payload) override {
        return _draft.perform(_step(pointed, payload));
    }

    void dress(ItemSprite& sprite) const override {
        std::erase_if(sprite.signs, [](const ItemSprite::Sign& sign) { return sign.key == "count"; });
    }

private:
    // Into the box or bag that it meets, under the finger or with its corner.
    Dict _step(Cell pointed, const Value& payload) const {
        const GameState& state = _draft.state;
        const Int uid = payload["uid"].whole();
        const Value& item = state.item(uid);
        std::string destination = drag_inventory();
        Cell cell = landing(pointed, payload);
        for (const Cell met : {pointed, cell}) {
            const std::string inside = state.inner_id(state.item_at(drag_inventory(), met, uid));
            if (inside.empty() || !_draft.storage_accessible(inside, _vehicle)) continue;
            destination = inside;
            cell = state.first_space(item["kind"], inside, item["rotated"].flag(), uid);
            break;
        }
        return {{"type", "arrange"},
                {"uid", uid},
                {"destination", destination},
                {"cell", cell},
                {"vehicle", _vehicle}};
    }

    DepartureLoadout& _draft;
    const std::string _vehicle;
    std::string& _last_refusal;
};

}  // namespace

DepartureSupplies::DepartureSupplies(DepartureLoadout& draft, const std::string& vehicle)
    : LocationCard({.title = "出发行装", .name = "DepartureSupplies", .width = WIDTH, .height = WINDOW}),
      _draft(draft),
      _vehicle(vehicle),
      _bag(draft.inventory()),
      _cargo(DepartureLoadout::cargo_of(vehicle)),
      _destination(_bag) {
    _path = {_stock()};
    _add_source();
    _add_destination();
    _notice = &text(column(), "", 15, "SuppliesNotice");
    _notice->wrap(2);
    _notice->set_least_size({0, LINE});
    action(column(), "返回配装", "FinishSupplies", [this] { back(); }, true);
    _refresh();
}

// Whoever is away has only what he carries: above lies the other one of his bag and his vehicle.
std::string DepartureSupplies::_stock() const {
    if (!_draft.is_away()) return "shop";
    return _destination == _bag && !_cargo.empty() ? _cargo : _bag;
}

DepartureSupplies::Side DepartureSupplies::_add_side(const char* list_name, const char* grid_name) {
    auto& list = column().add<GoodsScroll>(list_name, LEAST_LIST);
    list.down = Fit::expand();
    list.dead_zone = 6;
    list.rest_zone = 3;
    list.scroll_speed_limit = 1000;
    list.scroll_damping = 10;
    auto& grid = list.add_grid<DepartureSupplyGrid>(_draft, _vehicle, _refusal, grid_name);
    return {&list, &grid, ""};
}

void DepartureSupplies::_add_source() {
    auto& row = column().add<Row>(8.f);
    _source_row = &row;
    _heading = &text(row, "", 18, "SuppliesSource");
    _heading->wrap(1);
    _heading->fill_row();
    _up = &action(row, "返回", "SuppliesContainerBack", [this] { _go_up(); });
    _source = _add_side("SuppliesScroll", "SuppliesSourceGrid");
    _source.grid->warm_grid = true;
    on(_source.grid->cell_selected, [this](Cell cell) { _select(_source, cell); });
}

void DepartureSupplies::_add_destination() {
    auto& row = column().add<Row>(8.f);
    _bag_tab = &action(row, "背包", "SuppliesBagTab", [this] { _choose(_bag); });
    _vehicle_tab = &action(row, "载具", "SuppliesVehicleTab", [this] { _choose(_cargo); });
    _vehicle_tab->set_enabled(!_cargo.empty(), "这次步行，没有载具。");
    _capacity = &text(row, "", 16, "SuppliesCapacity");
    _capacity->wrap(1);
    _capacity->align = Align::end;
    _capacity->fill_row();
    _packed = _add_side("SuppliesStorageScroll", "SuppliesStorageGrid");
    on(_packed.grid->cell_selected, [this](Cell cell) { _select(_packed, cell); });
}

// What he sees

void DepartureSupplies::_refresh() {
    while (_path.size() > 1 && !_draft.storage_accessible(_path.back(), _vehicle)) _path.pop_back();
    const GameState& state = _draft.state;
    const std::string& source = _path.back();
    const bool is_other = source != _destination;  // on foot there is only the bag
    _source_row->set_visible(is_other);
    _source.list->set_visible(is_other);
    _heading->set_text(source == "shop" ? "店内地面" : Carried::inventory_name(state, source));
    _up->set_enabled(_path.size() > 1);
    ExpeditionTheme::tile(*_bag_tab, _destination == _bag);
    ExpeditionTheme::tile(*_vehicle_tab, _destination != _bag);
    _capacity->set_text(_free_cells());

    const Int columns = std::max(state.inventories[source]["size"].cell().x,
                                 state.inventories[_destination]["size"].cell().x);
    const float edge =
        std::min(GREATEST_CELL, std::floor(GRID_WIDTH / static_cast<float>(std::max<Int>(columns, 1))));
    _show(_source, source, edge);
    _show(_packed, _destination, edge);
}

void DepartureSupplies::_show(Side& side, const std::string& inventory, float edge) {
    if (side.inventory != inventory) _offsets[side.inventory] = side.list->offset();
    const bool is_new = std::exchange(side.inventory, inventory) != inventory;
    side.grid->open_inventory(_draft.state, inventory, this, _selected);
    side.grid->set_least_size(side.grid->dimensions() * edge);
    if (!is_new) return;
    side.list->stop_motion();
    side.list->set_offset(_offsets[inventory]);
}

std::string DepartureSupplies::_free_cells() const {
    const Cell size = _draft.state.inventories[_destination]["size"].cell();
    return format_text("空位 %d/%d", _draft.state.occupancy(_destination).free_cells(), Int{size.x} * size.y);
}

void DepartureSupplies::_say(const std::string& text) { _notice->set_text(text); }

// What he does

void DepartureSupplies::_select(const Side& side, Cell cell) {
    const Int uid = side.grid->item_at(cell);
    if (uid == 0) return;
    _selected = uid;
    const std::string inside = _draft.state.inner_id(uid);
    const bool opens = !inside.empty() && _draft.storage_accessible(inside, _vehicle);
    if (opens) _look_into(inside);
    const Value& item = _draft.state.item(uid);
    const std::string told = format_text("%s ×%d", LivingResources::display_name(item), item["quantity"]);
    _say(opens ? "" : &side == &_source ? told + " · 要带上它，拖到下面的空格里。" : told);
    _refresh();
}

void DepartureSupplies::_look_into(const std::string& inventory) {
    const auto on_the_way = std::ranges::find(_path, inventory);
    if (on_the_way == _path.end())
        _path.push_back(inventory);
    else
        _path.erase(on_the_way + 1, _path.end());
}

void DepartureSupplies::_go_up() {
    _path.pop_back();
    _selected = 0;
    _say("");
    _refresh();
}

void DepartureSupplies::_choose(const std::string& destination) {
    if (destination == _destination) return;
    _destination = destination;
    if (_draft.is_away()) _path = {_stock()};
    _selected = 0;
    _refresh();
}

void DepartureSupplies::drag_finished(const std::string& error) {
    const std::string refusal = std::exchange(_refusal, "");
    _say(error == ItemDrag::NOT_TAKEN && !refusal.empty() ? refusal : error);
    _selected = 0;
    _refresh();
}
