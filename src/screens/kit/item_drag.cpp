/*
 * Works out what dropping a shop item on a cell would do, and carries it out. A Drop looks up the
 * dragged thing and whatever else lies at the cell, then puts a fixed series of questions to them
 * until one settles the outcome in a DragPlan. An empty error in that plan means that the drop may
 * go ahead. plan() only reads the state, so it can serve a preview; commit() makes the same plan
 * again and turns it into one change: a tool's work, a merge or a move.
 */
#include "screens/kit/item_drag.h"

#include "base/text.h"
#include "rules/facilities/stove_cooking.h"
#include "rules/facilities/supplies.h"
#include "rules/facilities/tool_actions.h"
#include "rules/facilities/water_pit.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/livestock.h"

static constexpr const char* NOT_HERE = "这里放不下这件东西，换个位置试试吧。";

namespace {

// A thing over a cell. Each step says whether it settles what a drop would do.
class Drop {
public:
    // The plan starts out as a refusal with NOT_HERE, so a drop that no step settles stays
    // refused. The state and the payload are kept by reference and have to outlive the Drop.
    Drop(const GameState& state, const Value& payload, const std::string& inventory, Cell cell)
        : _state(state),
          _payload(payload),
          _uid(payload["uid"].whole()),
          _item(state.item(_uid)),
          _met_uid(state.item_at(inventory, cell, _uid)),
          _met(state.item(_met_uid)),
          _plan{.error = NOT_HERE, .inventory = inventory, .cell = cell} {}

    DragPlan plan() {
        if (_payload["type"] != "shop_item" || _item.is_nothing() || !_state.inventories.has(_plan.inventory))
            return _plan;
        _plan.tells_error = StorageRules::is_customers_own(_item);
        // The order decides: the first step that returns true ends the chain. A step that returns
        // false may still have changed the plan, as _meets_thing does when it leads the thing into
        // a container and leaves the check of that place to _lies_down.
        _is_refused() || _joins_eggs() || _is_used() || _is_planted() || _cares_for_soil() ||
            _is_too_large_a_bottle() || _meets_thing() || _lies_down();
        return _plan;
    }

private:
    // Returns true for an empty error too, so that a step can end with it whether it allows the
    // drop or refuses it.
    bool _settle(std::string error) {
        _plan.error = std::move(error);
        return true;
    }

    bool _is_refused() {
        const std::string& kind = _state.inventory_kind(_plan.inventory);
        // The bench counts both when the cell is in its grid and when the thing is dropped on the
        // bench itself.
        bool on_bench = kind == "repair_bench" || _met["kind"] == "repair_bench";
        if (StorageRules::is_customers_own(_item) && !on_bench) return _settle(StorageRules::CUSTOMERS_OWN);
        if (_item["inventory"] == "hands" || _plan.inventory == "hands")
            return _settle("手持装备请通过装备位置拿起或卸下。");
        // The payload tells where the thing lay when the drag began. If it has been moved since,
        // the drag is out of date and must not act on it.
        if (_item["inventory"] != _payload["source"]) return _settle("东西已经挪过位置了，再拖一次吧。");
        if (_item["kind"] == "crop") return _settle("作物已经扎根了，等收获，或拔掉再腾地方吧。");
        return false;
    }

    // In the bins below a cage, wherever it is dropped.
    bool _joins_eggs() {
        if (!is_one_of(_state.inventory_kind(_plan.inventory), {"egg_bin", "manure_bin"})) return false;
        // The cell plays no part here: the first stack of the same kind that accepts the merge is
        // taken. If there is none, the later steps judge the cell as usual.
        for (const Value& other : _state.contents(_plan.inventory)) {
            Int uid = other["uid"].whole();
            if (uid == _uid || other["kind"] != _item["kind"] || !_state.merge_error(_uid, uid).empty())
                continue;
            _plan.merge = uid;
            return _settle("");
        }
        return false;
    }

    // The action and target are noted even with an error; commit() looks at the error first, so
    // they have no effect then.
    bool _works(DragPlan::Action action, std::string error) {
        _plan.action = action;
        _plan.target = _met_uid;
        return _settle(std::move(error));
    }

    std::string _source_error() const { return ToolActions::source_error(_state, _payload); }

    // What the player keeps isn't cut down unasked, and he hears why.
    std::string _cutting_error(const char* kept) {
        // An error of the source comes before the protection, and tells_error is set for the
        // protection alone.
        std::string error = _source_error();
        if (!error.empty() || !StorageRules::is_protected(_met)) return error;
        _plan.tells_error = true;
        return kept;
    }

    bool _is_used() {
        using Action = DragPlan::Action;
        const std::string &tool = _item["kind"], &met = _met["kind"];
        // The pit is asked about whatever is dropped on it, before the tools are looked at. A
        // knife or sickle over anything not named here goes on to the later steps and is put down
        // like other things.
        if (met == "water_pit") return _works(Action::pit_take, WaterPit::error(_state, _met_uid, _uid));
        if (tool == "boning_knife" && Livestock::is_animal(met))
            return _works(Action::butcher, _cutting_error("动物已留用，请先取消留用后再宰杀。"));
        if (tool == "boning_knife" && Livestock::is_meat(met))
            return _works(Action::cut_meat, _source_error());
        if (tool == "sickle" && met == "crop")
            return _works(Action::reap, _cutting_error("作物已留用，请先取消留用。"));
        return false;
    }

    bool _is_planted() {
        if (!Crops::of_seed(_item["kind"])) return false;
        // A seed can be dropped on the trough as a thing or on a cell inside its bed. On the
        // trough it gets the first space for a crop; inside, the cell pointed at is kept. The
        // comparison has to come before _plan.inventory is overwritten.
        std::string bed = _met["kind"] == "soil" ? _state.inner_id(_met_uid) : _plan.inventory;
        if (_state.inventory_kind(bed) != "soil") return false;
        if (bed != _plan.inventory) _plan.cell = _state.first_space("crop", bed);
        _plan.inventory = bed;
        _works(DragPlan::Action::plant, _source_error());
        // True in either case. The space is checked for a "crop", which is what will stand there,
        // and not for the seed.
        return !_plan.error.empty() || _settle(_state.placement_error("crop", bed, _plan.cell));
    }

    // Water and fertilizer do the plants good wherever they are dropped on their trough.
    bool _cares_for_soil() {
        const Value& soil = _met["kind"] == "soil" ? _met : _state.owner_of(_plan.inventory);
        const bool is_water = LivingResources::volume(_item) > 0;
        if (soil["kind"] != "soil" || !(is_water || Farming::is_fertilizer(_item["kind"]))) return false;
        _plan.device = is_water ? "water" : "fertilizer";
        _plan.tells_error = true;
        _works(DragPlan::Action::fill,
               ToolActions::device_plan(_state, _payload, soil["uid"].whole(), _plan.device));
        // _works has set the target to the thing met, which inside the bed is a plant or nothing,
        // so the trough has to be put in its place afterwards.
        _plan.target = soil["uid"].whole();
        return true;
    }

    // A stove needs water, so the player hears why it doesn't take this.
    bool _is_too_large_a_bottle() {
        const std::string grid = _met["kind"] == "stove" ? _state.inner_id(_met_uid) : _plan.inventory;
        // What is empty or dirty, or belongs in the stove, is left to the later steps.
        const bool is_clean = LivingResources::volume(_item) > 0 && !LivingResources::dirty(_item);
        if (_state.inventory_kind(grid) != "stove" || !is_clean || belongs_in(_state, _item, grid))
            return false;
        _plan.tells_error = true;
        return _settle(StoveCooking::NEEDS_LITRE_BOTTLES);
    }

    // It goes into a container, or joins its like.
    bool _meets_thing() {
        const std::string &inside = _met["inner"], &kind = _item["kind"];
        bool is_container = !_item["inner"].text().empty();
        // A container goes into no other container but an equipment cabinet. Over any other it is
        // judged by the cell itself, as if it were to lie there.
        if (!inside.empty() && (!is_container || _met["kind"] == "equipment_cabinet")) {
            _plan.inventory = inside;
            _plan.cell = _state.first_space(kind, inside, _item["rotated"].flag(), _uid);
            return false;
        }
        if (_met["kind"] != kind || is_container || _state.stack_limit(kind) <= 1) return false;
        std::string error = _state.merge_error(_uid, _met_uid);
        if (error.empty()) _plan.merge = _met_uid;
        // Settled even when the merge is refused, so the player gets the reason for that. For
        // example, thing 7 dropped on thing 9 of its kind gives merge = 9, and commit() calls
        // merge_items(7, 9).
        return _settle(error);
    }

    bool _lies_down() {
        // Ends the chain without settling, so NOT_HERE stands: whatever gets this far is refused
        // in a nursery.
        if (_state.inventory_kind(_plan.inventory) == "nursery") return true;
        return _settle(_state.placement_error(_item["kind"], _plan.inventory, _plan.cell,
                                              _item["rotated"].flag(), _uid));
    }

    const GameState& _state;
    const Value& _payload;
    Int _uid;
    const Value& _item;
    Int _met_uid;  // what else lies there
    const Value& _met;
    DragPlan _plan;
};

}  // namespace

DragPlan ItemDrag::plan(const GameState& state, const Value& payload, const std::string& inventory,
                        Cell cell) {
    return Drop(state, payload, inventory, cell).plan();
}

std::string ItemDrag::commit(GameState& state, const Value& payload, const std::string& inventory,
                             Cell cell) {
    using Action = DragPlan::Action;
    // Planned afresh from the present state, so a preview made earlier is not relied on. Up to the
    // switch nothing has been changed.
    DragPlan plan = ItemDrag::plan(state, payload, inventory, cell);
    if (!plan.error.empty()) return plan.error;
    Int uid = payload["uid"].whole();
    switch (plan.action) {
        case Action::butcher:
            return Livestock::butcher(state, uid, plan.target);
        case Action::cut_meat:
            return Livestock::cut_meat(state, uid, plan.target);
        case Action::plant:
            return ToolActions::plant(state, uid, plan.inventory, plan.cell);
        case Action::reap:
            return ToolActions::reap(state, uid, plan.target);
        case Action::pit_take:
            return WaterPit::take(state, plan.target, uid);
        case Action::fill:
            return ToolActions::fill_device(state, payload, plan.target, plan.device);
        case Action::none:
            break;
    }
    // A merge goes before a move, and the planned cell is then ignored.
    if (plan.merge != 0) return state.merge_items(uid, plan.merge);
    return state.move_item(uid, plan.inventory, plan.cell, state.item(uid)["rotated"].flag());
}
