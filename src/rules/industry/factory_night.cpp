/*
 * Settles one night of the park and gathers the morning's news. `work` bills the maintenance
 * first, then visits the factories in the order of `kinds()`, so that a later one can use what an
 * earlier one made. A batch checks its wage and supplies, takes its inputs, stores its products
 * and is paid last; when it fails halfway, the goods go back to what they were before it.
 * `_no_room_for`, `_parcel` and `_packed` only remember what was found out about the state, so
 * they have to be dropped whenever goods leave it or are put back.
 */
#include "rules/industry/factory_night.h"

#include <algorithm>
#include <optional>

#include "base/text.h"
#include "rules/industry/factory_meat.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/industrial_storage.h"
#include "rules/industry/salvage_box.h"
#include "rules/industry/scrap_station.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/put_units.h"
#include "rules/livestock/livestock.h"
#include "rules/menu/release_features.h"
#include "rules/shop/shop_quick_actions.h"

using IndustrialPark::WAREHOUSE;

static constexpr Int BOTTLE_ML = 1000;

// Supplies

static bool serves(const Value& item, const std::string& input) {
    const std::string& kind = item["kind"];
    // "meat" stands for every kind that Livestock counts as meat; any other input has to be
    // exactly that kind.
    if (input == "meat" ? !Livestock::is_meat(kind) : kind != input) return false;
    // Water is counted by the bottle, so a bottle with less than 1000 ml can't stand for a unit,
    // and neither can a dirty one.
    if (input == "water" && (LivingResources::dirty(item) || LivingResources::volume(item) < BOTTLE_ML))
        return false;
    return IndustrialPark::transferable(item);
}

FactorySupply::FactorySupply(const GameState& state, const std::string& wanted) : input(wanted) {
    // The order of `uids` is the order of use: the warehouse first, then tonight's parcels. Three
    // pieces of 500 g add 1500 to the amount of "meat", but three bottles add 3 to that of
    // "water".
    const auto add = [&](const Value& item) {
        if (!serves(item, input)) return;
        uids.push_back(item["uid"].whole());
        amount += item["quantity"].whole() * (input == "meat" ? Livestock::mass(item) : 1);
    };
    for (const Value& item : state.contents(WAREHOUSE)) add(item);
    // Parcels count only once this day's night has begun. That is why `work` writes `last_settled`
    // before any factory looks for its supplies.
    if (IndustrialPark::data(state)["last_settled"] != state.day) return;
    for (const Value& parcel : FactoryParcels::all(state).list()) {
        if (parcel["kind"] != "overflow") continue;
        // A parcel may also hold goods of an earlier day, and those stay on their way to the shop.
        for (const Value& delivery : parcel["deliveries"].list())
            if (delivery["produced_day"] == state.day) add(state.item(delivery["uid"].whole()));
    }
}

// Whether that takes a part of a piece, of which several lie on one stack: the rest needs a place of its own.
static bool cuts_a_stack(const GameState& state, const FactorySupply& supply, Int grams) {
    // Follows the stacks in the order in which `_take` will use them, down to the one where the
    // grams run out.
    for (Int uid : supply.uids) {
        const Value& stack = state.item(uid);
        const Int mass = Livestock::mass(stack), all = mass * stack["quantity"].whole();
        // Of three pieces of 400 g, 1000 g leave a rest of 200 g beside nothing or beside whole
        // pieces, so the answer is yes; 800 g cut nothing. It is also yes where the last piece
        // could be shortened in place, which costs no more than a needless `Before`.
        if (grams < all) return stack["quantity"].whole() > 1 && grams % mass > 0;
        grams -= all;
    }
    return false;
}

// Uses up the stacks from the front of the supply and keeps its amount and uids in step with the
// state, so that the next batch can go on with the same supply. False means that the state may be
// half changed, and the caller has to go back.
bool FactoryNight::_take(FactorySupply& supply, Int amount) {
    const Int newest = _state.next_uid;
    supply.amount -= amount;
    auto next = supply.uids.begin();
    for (; amount > 0 && next != supply.uids.end(); ++next) {
        // A copy, because `_forget_delivery` still needs the uid and the inventory after the stack
        // is gone.
        const Value item = _state.item(*next);
        const Int units = item["quantity"].whole();
        if (supply.input == "meat") {
            const Int grams = std::min(amount, units * Livestock::mass(item));
            if (!take_meat(_state, *next, grams)) return false;
            amount -= grams;
        } else {
            ShopQuickActions::take(_state, *next, std::min(amount, units));
            amount -= std::min(amount, units);
        }
        // A stack with something left stays at the front for the next batch. Leaving the loop
        // before `++next` keeps it out of the erasing below.
        if (_state.has_item(*next)) break;
        _forget_delivery(item);
    }
    supply.uids.erase(supply.uids.begin(), next);
    // A raised `next_uid` shows that `take_meat` laid the rest of a piece down as a new thing. The
    // list doesn't know its uid, so it is built anew from the state.
    if (_state.next_uid > newest) supply = FactorySupply(_state, supply.input);  // the rest of a piece
    return amount == 0;
}

// Called when a stack is used up. If it lay in the warehouse, there is room again and every kind
// may be tried there once more; if it lay in a parcel, its delivery has to go too, or it would
// name a thing that no longer exists.
void FactoryNight::_forget_delivery(const Value& item) {
    if (item["inventory"] == WAREHOUSE) {
        _no_room_for.clear();
        return;
    }
    const auto& parcels = FactoryParcels::all(_state).list();
    const auto parcel = std::ranges::find_if(
        parcels, [&](const Value& each) { return each["inventory"] == item["inventory"]; });
    const Int place = parcel - parcels.begin();
    List others;
    for (const Value& delivery : (*parcel)["deliveries"].list())
        if (delivery["uid"] != item["uid"]) others.push(delivery);
    IndustrialPark::edit_data(_state)["parcels"][place]["deliveries"] = others;
    // An earlier parcel may have room again and `_packed` may be out of date, so the next piece
    // looks for its parcel from the start.
    _parcel = -1;
}

// Products

bool FactoryNight::_store(const FactoryInfo& factory, const std::string& kind, Int count,
                          const Dict& properties) {
    // What the warehouse doesn't take is packed piece by piece. With 10 made and 7 put away, 3 go
    // into parcels. On false some of them may already be stored, and the caller has to go back.
    Int left = count;
    // A kind that found the warehouse full isn't tried there again until something leaves it. Just
    // one kind is remembered, so another that fails takes its place.
    if (!factory.auto_home_delivery && _no_room_for != kind) {
        left -= put_units(_state, kind, WAREHOUSE, count, properties, true);
        if (left > 0) _no_room_for = kind;
    }
    for (; left > 0; --left)
        if (!_pack(factory.kind.id, kind, properties)) return false;
    // Asked with 0 more, because the goods already lie in the state: it is the state as it stands
    // now that has to be allowed.
    return IndustrialStorage::may_add(_state, 0);
}

bool FactoryNight::_pack(const std::string& producer, const std::string& kind, const Dict& properties) {
    if (!_open_parcel()) return false;
    const std::string inventory = FactoryParcels::all(_state)[_parcel]["inventory"];
    // `_packed` is handed on so that the cells of the parcel needn't be worked out again for each
    // piece.
    const Cell cell = _state.first_space(kind, inventory, false, 0, properties, &_packed);
    const Int uid = _state.add_item(kind, inventory, cell, 1, properties, false, &_packed);
    if (uid == 0) return false;
    // Without this the next piece would be offered the same cells.
    _packed.mark(_state.item(uid));
    // The origin is the warehouse without a cell, though the piece never lay there, so a cancelled
    // parcel sends it there. The refund is 0 because nobody paid for it, and `produced_day` lets
    // later factories of this night find it.
    IndustrialPark::edit_data(_state)["parcels"][_parcel]["deliveries"].push(
        Dict{{"uid", uid},
             {"to", "home"},
             {"inventory", "shop"},
             {"not_before", _state.day + 1},
             {"origin_inventory", WAREHOUSE},
             {"origin_cell", GameState::NO_CELL},
             {"origin_rotated", false},
             {"producer", producer},
             {"produced_day", _state.day},
             {"refund", 0}});
    return true;
}

// The first of tonight's with room in it, or a new one.
bool FactoryNight::_open_parcel() {
    const auto has_room = [&](const Value& parcel) {
        return parcel["deliveries"].size() < FactoryParcels::MAX_PARCEL_ITEMS;
    };
    const auto& parcels = FactoryParcels::all(_state).list();
    if (_parcel >= 0 && has_room(parcels[static_cast<std::size_t>(_parcel)])) return true;
    const auto open = std::ranges::find_if(parcels, [&](const Value& parcel) {
        return parcel["kind"] == "overflow" && parcel["due"] == _state.day + 1 && has_room(parcel);
    });
    // `create` returns the place at the end of the list, or -1 when there are too many parcels.
    // Places stay valid all night, since empty parcels are removed only at the end of `work`.
    _parcel = open == parcels.end() ? FactoryParcels::create(_state, "overflow") : open - parcels.begin();
    if (_parcel < 0) return false;
    // The cells belong to one parcel and have to be read whenever `_parcel` changes to another.
    _packed = _state.occupancy(FactoryParcels::all(_state)[_parcel]["inventory"]);
    return true;
}

// Reckons as if every unit needed a new parcel: with 2 parcels free and 10 things to each, 20
// units would pass and 21 wouldn't. Room in the warehouse or in open parcels is left out, so false
// means only that the batch has to remember the goods first.
bool FactoryNight::_surely_stores(Int units) const {
    const Int free_parcels = FactoryParcels::MAX_PARCELS - FactoryParcels::all(_state).size();
    return units <= free_parcels * FactoryParcels::MAX_PARCEL_ITEMS &&
           IndustrialStorage::may_add(_state, units);
}

// The goods as they were before a batch, to go back to when it turns out impossible. After remembering them
// the next change copies the whole table of things, so this is only for batches that may fail.
struct FactoryNight::Before {
    Value items, parcels;
    Int next_uid, next_id;

    // Cash and the factories' records aren't kept here, because they change only after a batch has
    // succeeded.
    explicit Before(const GameState& state)
        : items(state.items()),
          parcels(FactoryParcels::all(state)),
          next_uid(state.next_uid),
          next_id(IndustrialPark::data(state)["next_id"].whole()) {}
};

void FactoryNight::_go_back_to(const Before& before) {
    const Value made = FactoryParcels::all(_state);
    // New parcels are added at the end, so those from the old size on were made since. Their
    // inventories have to be erased by hand, as the list of parcels doesn't hold them.
    for (Int place = before.parcels.size(); place < made.size(); ++place)
        _state.inventories.erase(made[place]["inventory"]);
    _state.set_items(before.items);
    _state.next_uid = before.next_uid;
    const Edit park = IndustrialPark::edit_data(_state);
    park["parcels"] = before.parcels;
    park["next_id"] = before.next_id;
    // Both were found out from goods that have just been undone.
    _no_room_for.clear();
    _parcel = -1;
}

// Work

std::string FactoryNight::_make_batch(const FactoryInfo& factory, std::vector<FactorySupply>& supplies) {
    const FactoryKind& kind = factory.kind;
    const Edit record = IndustrialPark::edit_data(_state)["factories"][kind.id];
    const Int made = record["last_count"].whole();
    // A worker is paid with the first batch he is needed for. If capacity times
    // MACHINES_PER_WORKER is 6, batches 1, 7 and 13 cost his wage on top, as 0, 6 and 12 were made
    // before them.
    const bool needs_worker = made % (kind.capacity * IndustrialPark::MACHINES_PER_WORKER) == 0;
    const Int wage = kind.wage + (needs_worker ? factory.employee_wage : 0);
    // Nothing has been touched up to the end of these checks, so they can refuse without going
    // back.
    if (_state.cash < wage) return "现金不足，无法支付本次生产工资。";
    for (const FactorySupply& supply : supplies)
        if (supply.amount < kind.inputs[supply.input].whole()) return "共享厂库原料不足，按现有材料减产。";

    const bool cuts = std::ranges::any_of(supplies, [&](const FactorySupply& supply) {
        return supply.input == "meat" && cuts_a_stack(_state, supply, kind.inputs["meat"].whole());
    });
    std::optional<Before> before;
    // `before` is read without a check further down. These two conditions must therefore cover
    // every way in which `_take` or `_store` can fail; whoever adds another has to add it here.
    if (cuts || !_surely_stores(kind.output)) before.emplace(_state);
    for (FactorySupply& supply : supplies) {
        if (_take(supply, kind.inputs[supply.input].whole())) continue;
        _go_back_to(*before);
        return "余料放不下，先整理厂库。";
    }
    // Bottles are made full, so they pass `serves` as an input of later factories.
    const Dict properties = kind.product == "water" ? Dict{{"liquid_ml", BOTTLE_ML}} : Dict();
    if (!_store(factory, kind.product, kind.output, properties)) {
        _go_back_to(*before);
        return "包裹容量不足，整批保留原料，未收工资。";
    }
    // Paid only now that the products are stored. The check above has made sure that the cash
    // can't fall below 0.
    _state.cash -= wage;
    record["last_count"] = made + 1;
    return "";
}

// After what was made, why it isn't all.
static std::string short_of(Int planned, const char* unit, const std::string& shortage) {
    return shortage.empty() ? "" : format_text("计划%d%s：%s", planned, unit, shortage);
}

std::string FactoryNight::_produce(const FactoryInfo& factory) {
    const FactoryKind& kind = factory.kind;
    if (!factory.running) return "设备停机，今晚只缴维护费。";
    if (IndustrialPark::debt(_state) > 0) return "维护费未缴清，今晚暂停生产。";

    std::vector<FactorySupply> supplies;
    // The supplies are gathered once and then kept up to date by `_take`, instead of searching the
    // warehouse for every batch.
    for (const auto& [input, amount] : kind.inputs.dict())
        supplies.emplace_back(_state, std::string(input.text()));
    // With a target of 0 the loop doesn't run, so the reason has to be there already. Otherwise it
    // ends as the refusal that stopped the work, or empty when all planned batches were made.
    std::string shortage = factory.target == 0 ? "今日产量设为0，只缴维护费。" : "";
    Int made = 0;
    while (made < factory.target && (shortage = _make_batch(factory, supplies)).empty()) ++made;

    if (made == 0) {
        _idle[shortage].push_back(kind.name);
        return shortage;
    }
    const Int workers = IndustrialPark::staffing(made, kind.capacity).workers;
    news.tell(MorningNews::routine,
              format_text("%s生产%d批，共%d%s，工资%d；%s。%s", kind.name, made, factory.units(made),
                          kind.unit, made * kind.wage + workers * factory.employee_wage,
                          factory.auto_home_delivery ? "成品优先供下游使用，剩余装包送店"
                                                     : "成品优先放入厂库，余量装包送店",
                          short_of(factory.target, "批", shortage)));
    return shortage;
}

// One worker's finds are kept whole or not at all. The worker's number goes into the roll, so each
// of them has finds of his own.
std::string FactoryNight::_bring_home(const FactoryInfo& station, Int seed, Int worker) {
    if (_state.cash < station.employee_wage) return "现金不足，未出工的工人不收工资。";
    const Before before(_state);
    Int slot = 0;
    for (const std::string& kind : ScrapStation::roll(seed, _day, worker)) {
        const bool is_box = kind == SalvageBox::KIND;
        // `slot` counts all the finds of this worker, not just the boxes, so two boxes of one
        // worker get different numbers.
        const Dict properties = is_box ? SalvageBox::properties(seed, _day, worker, slot) : Dict();
        if (!_store(station, kind, 1, properties)) {
            _go_back_to(before);
            return "厂库和包裹已满，本人回收未提交，未收工资。";
        }
        ++slot;
    }
    _state.cash -= station.employee_wage;
    return "";
}

std::string FactoryNight::_collect_scrap(const FactoryInfo& station) {
    // Sending nobody is the player's choice, so it is told as routine and doesn't join the idle
    // ones.
    if (station.staffing.workers == 0) {
        news.tell(MorningNews::routine, "废品站今日未出工，无费用。");
        return "未安排出工，不收工资。";
    }
    const Edit record = IndustrialPark::edit_data(_state)["factories"][station.kind.id];
    const Int seed = record["salvage_seed"].whole();
    std::string shortage;
    Int workers = 0;
    while (workers < station.target && (shortage = _bring_home(station, seed, workers)).empty()) ++workers;
    // For the station this is the number of workers who brought something home, not of batches.
    record["last_count"] = workers;
    if (workers == 0)
        _idle[shortage].push_back(station.kind.name);
    else
        news.tell(MorningNews::routine, format_text("废品站出工%d人，回收%d件，工资%d；无维护费。%s", workers,
                                                    station.units(workers), workers * station.employee_wage,
                                                    short_of(station.target, "人", shortage)));
    return shortage;
}

void FactoryNight::_pay_maintenance() {
    Int tonight = 0;
    for (const FactoryKind& kind : IndustrialPark::kinds()) {
        // A stopped factory pays too; it is enough that it is owned.
        const FactoryInfo factory = IndustrialPark::factory_info(_state, kind.id);
        if (factory.owned) tonight += factory.maintenance;
    }
    const Edit park = IndustrialPark::edit_data(_state);
    // With 120 for tonight, 30 of old debt and 100 in cash, 100 is paid and 50 stays as debt.
    // `_produce` then refuses for the whole night, while `_collect_scrap` doesn't ask about it.
    const Int old_debt = IndustrialPark::debt(_state), bill = tonight + old_debt,
              paid = std::min(_state.cash, bill);
    _state.cash -= paid;
    park["maintenance_debt"] = bill - paid;
    const std::string left = bill > paid ? format_text("，欠费%d，设备暂停生产", bill - paid) : "";
    news.tell(bill > paid ? MorningNews::lost : MorningNews::routine,
              format_text("工厂维护费%s，已缴%d%s。", IndustrialPark::with_debt(bill, old_debt), paid, left));
}

void FactoryNight::_tell_idle() {
    // Factories with the same reason share one line.
    for (const auto& [shortage, names] : _idle)
        news.tell(MorningNews::failed, format_text("%s昨夜没有产出：%s", joined(names, "、"), shortage));
}

bool FactoryNight::_may_stop_after(const std::string& factory) const {
    if (factory != _watched) return false;
    const auto& kinds = IndustrialPark::kinds();
    const auto watched = std::ranges::find(kinds, factory, &FactoryKind::id);
    // The night goes on if a later factory that is owned, running and has a target uses something
    // the watched one makes. It then also visits those in between.
    return std::none_of(watched + 1, kinds.end(), [&](const FactoryKind& later) {
        const FactoryInfo info = IndustrialPark::factory_info(_state, later.id);
        return info.owned && info.running && info.target > 0 &&
               std::ranges::any_of(later.inputs.dict(), [&](const auto& input) {
                   return IndustrialPark::makes(*watched, std::string(input.key.text()));
               });
    });
}

void FactoryNight::work() {
    // A day is settled once; a second call for it, or for an earlier one, changes nothing.
    if (!IndustrialPark::own(_state) || IndustrialPark::data(_state)["last_settled"].whole() >= _day) return;
    IndustrialPark::edit_data(_state)["last_settled"] = _day;
    IndustrialPark::edit_data(_state)["revision"] += 1;
    if (!ReleaseFeatures::BUSINESS_EXPANSION) return;  // nobody works there
    _state.merge_stacks(WAREHOUSE);
    _pay_maintenance();
    for (const FactoryKind& kind : IndustrialPark::kinds()) {
        const FactoryInfo factory = IndustrialPark::factory_info(_state, kind.id);
        if (!factory.owned) continue;
        const Edit record = IndustrialPark::edit_data(_state)["factories"][kind.id];
        record["last_day"] = _day;
        // `_make_batch` counts on from this number, and at 0 it pays the first worker.
        record["last_count"] = 0;
        // Read just before its turn, so that it includes what earlier factories made and leaves
        // out what they used.
        if (kind.id == _watched)
            for (const auto& [input, amount] : kind.inputs.dict())
                inputs.set(input, FactorySupply(_state, std::string(input.text())).amount);
        const std::string shortage = kind.is_scrap_station() ? _collect_scrap(factory) : _produce(factory);
        if (kind.id == _watched) reason = shortage;
        if (_may_stop_after(kind.id)) break;
    }
    // Later factories may have used up all that was in a parcel.
    FactoryParcels::remove_empty(_state);
    Int packed = 0;
    // Counted at the very end, so that only what is really left for the shop is told.
    for (const Value& parcel : FactoryParcels::all(_state).list())
        if (parcel["kind"] == "overflow" && parcel["due"] == _state.day + 1)
            packed += FactoryParcels::pieces(_state, parcel);
    if (packed > 0) news.tell(MorningNews::routine, format_text("%d件成品已装包，今早送到小卖部。", packed));
    _tell_idle();
}

MorningNews IndustrialPark::settle(GameState& state, Int day) {
    FactoryNight night(state, day);
    night.work();
    return night.news;
}
