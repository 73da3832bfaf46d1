#include "screens/expedition/found_things.h"

#include "base/text.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunting.h"
#include "rules/items/item_catalog.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_equipment.h"
#include "screens/expedition/search_loot_modal.h"

std::string FoundThings::_search_key() const {
    const Dict& outing = _panel.outing.record;
    return _panel.place_key() + to_text(outing["searched"]) + to_text(outing["searched_points"]);
}

void FoundThings::open_if_new() {
    if (_panel.outing.units_on_ground() > 0 && _search_key() != _shown) open();
}

void FoundThings::open() {
    if (_panel.is_playing() || !_panel.on_screen() || !_panel.outing.is_on_route()) return;
    _shown = _search_key();
    if (_finds) return refresh();
    auto& finds = _panel.add<SearchLootModal>();
    _finds = finds;
    finds.on(finds.closed, [this] { close(); });
    finds.on(finds.take_all, [this] { _take_all(); });
    finds.on(finds.tidy, [this] { _do("organize_bag", {}); });
    finds.on(finds.abandon, [this] { _abandon(); });
    finds.on(finds.transfer, [this](const Value& request) { _do("search_transfer", request); });
    finds.on(finds.find_tapped, [this](Int index) { _panel.equipment.inspect_find(index); });
    finds.on(finds.item_tapped, [this](Int uid) { _panel.equipment.inspect_item(uid); });
    if (Hunting::at_woods(_panel.game.cycle)) _add_ways_on(finds);
    refresh();
    finds.open();
}

// From what he has shot he goes straight on, or home.
void FoundThings::_add_ways_on(SearchLootModal& finds) {
    Row& ways = finds.add_actions("HuntingLootActions");
    const auto add = [&](const char* caption, const char* name, const char* action, const char* question) {
        Button& button = SearchLootModal::add_button(ways, caption, name, false);
        finds.on_later(button.pressed, [this, action, question] {
            const bool leaves_finds = _panel.outing.units_on_ground() > 0;
            const bool hunts_on = Hunting::data(_panel.game.cycle)["phase"] != "searched";
            close();
            if (hunts_on && std::string_view(action) == "hunting_next") return;  // it only was interrupted
            // What he has shot but not searched is lost then, as is what still runs: he reads so first.
            if (!Hunting::left_behind(_panel.game.cycle).empty()) return _panel.close();
            leaves_finds ? _panel.request(action, true, question) : _panel.dispatch(action, false);
        });
    };
    add("继续狩猎", "HuntingLootContinue", "hunting_next", "还有未收物资。继续狩猎将留下它们，确认继续？");
    add("离开", "HuntingLootLeave", "hunting_leave", "还有未拿走的物资，离开会留下它们。确认离开？");
}

std::string FoundThings::_heading() const {
    const Value& hunt = Hunting::data(_panel.game.cycle);
    const GameAnimal* animal = Hunting::find_animal(hunt["animal"]);
    const bool was_shot = Hunting::at_woods(_panel.game.cycle) && hunt["phase"] == "searched" && animal;
    return was_shot ? animal->name + "身上的物资" : "发现的物资";
}

void FoundThings::refresh() {
    if (_finds) _finds->show(_panel.game.state, _panel.outing.record, _heading());
}

// The page beneath has waited for this.
void FoundThings::close() {
    if (!_finds) return;
    _finds->free();
    _panel.game.refresh();
}

void FoundThings::_do(const std::string& action, const Value& argument) {
    _panel.dispatch(action, argument, [this](const std::string& refusal) { tell(refusal); });
}

void FoundThings::tell(const std::string& refusal) {
    if (_finds) _finds->set_status(refusal.empty() ? "进度已保存。" : refusal);
}

void FoundThings::_abandon() {
    const Int units = _panel.outing.units_on_ground();
    if (units == 0) return tell("地上没有剩下的物资。");
    _panel.ask(format_text("地上还有%d件物资，放弃后无法找回。确认放弃？", units), [this] {
        _panel.dispatch("abandon_loot", {},
                        [this](const std::string& refusal) { refusal.empty() ? close() : tell(refusal); });
    });
}

// What finds no room does so perhaps once the bag is tidy. Then he is told what became of all that
// `lay_there` before.
void FoundThings::_take_all(std::optional<Int> lay_there) {
    const bool is_tidy = lay_there.has_value();
    const Int before = lay_there.value_or(_panel.outing.units_on_ground());
    _panel.dispatch("collect_all", {}, [this, is_tidy, before](const std::string& refusal) {
        const Int left = _panel.outing.units_on_ground();
        if (left > 0 && !is_tidy && _fits_once_tidy()) return _tidy_and_take_all(before);
        if (left < before) _panel.say("");  // the last try's refusal isn't what became of it all
        std::string told = is_tidy ? "背包已整理，" : "";
        if (left == 0)
            told += "已全部转移";
        else if (_may_fit_yet())
            told += "空格还够，动手挪一挪，剩下的也许放得下。";
        else if (left < before)
            told += "已转移可放下的物资，剩余物资仍在上方。";
        else
            told = refusal;
        if (_finds) _finds->set_status(told);
    });
}

// Otherwise the bag keeps the player's own order.
bool FoundThings::_fits_once_tidy() const {
    const Trial trial = try_out(_panel.game.cycle.snapshot(), [](DayCycle& copy) {
        Dict unheard;
        const std::string refusal = try_explore_action(copy, "organize_bag", {}, unheard);
        return refusal.empty() ? try_explore_action(copy, "collect_all", {}, unheard) : refusal;
    });
    return trial.error.empty();
}

// Something that still lies there needs no more cells than are free; they only don't lie together.
bool FoundThings::_may_fit_yet() const {
    const Occupancy bag = _panel.game.state.occupancy(_panel.outing.bag_grid());
    return std::ranges::any_of(_panel.outing.record["pending"].list(), [&](const Value& find) {
        const Cell cells = ItemCatalog::footprint(find["kind"], false, find["state"]);
        const bool bag_is_long_enough = bag.contains({}, cells) || bag.contains({}, {cells.y, cells.x});
        return find["quantity"].whole() > 0 && bag_is_long_enough &&
               Int{cells.x} * cells.y <= bag.free_cells();
    });
}

void FoundThings::_tidy_and_take_all(Int lay_there) {
    _panel.dispatch("organize_bag", {}, [this, lay_there](const std::string& refusal) {
        refusal.empty() ? _take_all(lay_there) : tell(refusal);
    });
}
