/*
 * Keeps the parcels that travel between the shop and the warehouse. A parcel is a record in the
 * park's list and an inventory where its things lie; its deliveries name them by uid and say where
 * each goes and from which day on. `order` and `dispatch` fill parcels, `Receiving` empties those
 * that are due, and `cancel` turns one into a return. Whatever finds no room stays in its parcel
 * with a delivery, so nothing is lost. `remove_empty` comes last, because it shifts the places by
 * which the other functions find a parcel.
 */
#include "rules/industry/factory_parcels.h"

#include <algorithm>

#include "base/text.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/industrial_storage.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

using IndustrialPark::WAREHOUSE;

namespace {

bool goes_home(const Value& delivery) { return delivery["to"] == "home"; }
// Each delivery may have a day of its own; one without it goes by its parcel.
Int date_of(const Value& delivery, const Value& parcel) {
    return delivery.get("not_before", parcel["due"].whole());
}
Value item_of(const GameState& state, const Value& delivery) { return state.item(delivery["uid"].whole()); }
Int pieces_of(const GameState& state, const Value& delivery) {
    return item_of(state, delivery)["quantity"].whole();
}

// Where a thing came from, as its delivery tells it; an old one may not.
Dict origin_of(const Value& delivery, const Value& item) {
    // Where nothing is noted the direction tells: what goes home came from the warehouse, anything
    // else from the shop.
    return {{"origin_inventory", delivery.get("origin_inventory", goes_home(delivery) ? WAREHOUSE : "shop")},
            {"origin_cell", delivery.get("origin_cell", GameState::NO_CELL)},
            {"origin_rotated", delivery.get("origin_rotated", item["rotated"].flag())}};
}

void write_deliveries(Edit parcel, const List& deliveries) {
    parcel["deliveries"] = deliveries;
    if (deliveries.empty()) return;
    // A parcel is due with its earliest delivery: with days 5 and 7 it is 5. The new day is
    // written only after the loop, since `date_of` may still need the old one.
    Int due = INT64_MAX;
    for (const Value& delivery : deliveries.list()) due = std::min(due, date_of(delivery, parcel));
    parcel["due"] = due;
}

// Puts things where they are to go. In parcels every nail is a thing of its own, and a thousand of them come
// in one morning: where one found no room, the next like it needn't try.
class Receiving {
public:
    // It remembers which places are full and never opens them again, so one object should serve a
    // single round of receiving, in which nothing is taken out of those places.
    explicit Receiving(GameState& state) : _state(state) {}

    bool place(const Value& delivery) {
        const Value item = item_of(_state, delivery);
        if (item.is_nothing()) return false;
        Likes& likes = _likes_of(item, goes_home(delivery));
        const std::string preferred =
            delivery.get("inventory", goes_home(delivery) ? std::string("shop") : WAREHOUSE);
        // The place that was asked for may not be among those open to such a thing now. The shop
        // is tried first then.
        const bool is_gone = std::ranges::find(likes.all, preferred) == likes.all.end();
        const auto fits_into = [&](const std::string& inventory) {
            const auto place = std::ranges::find(likes.open, inventory);
            if (place == likes.open.end()) return false;
            // The cell was chosen for the preferred place and means nothing in another one.
            const Cell cell =
                inventory == preferred ? delivery.get("cell", GameState::NO_CELL) : GameState::NO_CELL;
            const bool rotated = delivery.get("rotated", item["rotated"].flag());
            if (IndustrialStorage::move(_state, item["uid"].whole(), inventory, cell, rotated)) return true;
            // Closes the place for all things like this one, not just for this delivery.
            likes.open.erase(place);
            return false;
        };
        if (fits_into(is_gone ? "shop" : preferred)) return true;
        // Each failure erases the front place, so this comes to an end. The name is copied because
        // erasing would change the string under a reference to it.
        while (!likes.open.empty())
            if (fits_into(std::string(likes.open.front()))) return true;
        return false;
    }

    // What finds no room in the warehouse goes on to the shop tomorrow; the rest waits. Returns how many
    // pieces were received.
    Int deliver(Edit parcel) {
        // The old state is kept to read from while the parcel is edited, and to compare with at
        // the end.
        const Value before = parcel;
        List waiting;
        Int received = 0, paid = 0;
        for (const Value& delivery : before["deliveries"].list()) {
            if (date_of(delivery, before) > _state.day) {
                waiting.push(delivery);
                continue;
            }
            // Both have to be read before `place`, after which the uid may no longer lead to the
            // thing.
            const Int value = FactoryParcels::refund_value(_state, delivery),
                      pieces = pieces_of(_state, delivery);  // it may merge with others
            if (place(delivery)) {
                received += pieces;
                paid += value;
            } else {
                waiting.push(_sent_on(delivery, before["kind"]));
            }
        }
        // Written only if something changed, so that `morning` can tell an untouched parcel by
        // comparing.
        if (before["deliveries"] != waiting) write_deliveries(parcel, waiting);
        // Only parcels made by `order` with a receipt keep this sum.
        if (before.has("receipt_version") && paid > 0) parcel["delivered_paid"] += paid;
        return received;
    }

private:
    struct Likes {
        Value item;
        bool home;
        std::vector<std::string> all, open;  // where such things may go, and where there may still be room
    };

    Likes& _likes_of(const Value& item, bool home) {
        const auto known = std::ranges::find_if(_known, [&](const Likes& likes) {
            // The quantity has to be equal too: a full stack that found no room says nothing about
            // a single piece.
            return likes.home == home && likes.item["quantity"] == item["quantity"] &&
                   FoodQuality::same_stack(likes.item, item);
        });
        if (known != _known.end()) return *known;
        // What is bound for the warehouse has no second choice, so when that is full it is left to
        // `_sent_on`.
        const auto places =
            home ? StorageRules::destinations(_state, item["kind"]) : std::vector<std::string>{WAREHOUSE};
        return _known.emplace_back(item, home, places, places);
    }

    Value _sent_on(const Value& delivery, const std::string& parcel_kind) const {
        // Things already going home, and returns, wait unchanged and keep their day, so they can
        // be tried again at once.
        if (goes_home(delivery) || parcel_kind == "return") return delivery;
        Dict sent_on = delivery;
        // Written down before `to` changes. Otherwise `origin_of` would later take a thing from
        // the shop for one from the warehouse, as it is now going home. Ordered goods came from
        // neither.
        const Dict origin = parcel_kind == "order" ? Dict() : origin_of(delivery, item_of(_state, delivery));
        for (const auto& [key, value] : origin.dict()) sent_on.set(key, value);
        sent_on.set("to", "home");
        sent_on.set("inventory", "shop");
        // The cell was one in the warehouse.
        sent_on.erase("cell");
        sent_on.set("forwarded", true);
        sent_on.set("not_before", _state.day + 1);
        return sent_on;
    }

    GameState& _state;
    std::vector<Likes> _known;
};

Edit edit_parcel(GameState& state, Int place) { return IndustrialPark::edit_data(state)["parcels"][place]; }

// The place in the list, or -1. It holds only until parcels are removed, while the id stays with
// the parcel.
Int place_of(const GameState& state, Int id) {
    const auto& parcels = FactoryParcels::all(state).list();
    const auto found = std::ranges::find_if(parcels, [&](const Value& parcel) { return parcel["id"] == id; });
    return found == parcels.end() ? -1 : found - parcels.begin();
}

}  // namespace

namespace FactoryParcels {

const Value& all(const GameState& state) { return IndustrialPark::data(state)["parcels"]; }
const Value& find(const GameState& state, Int id) { return all(state)[place_of(state, id)]; }
Int pieces(const GameState& state, const Value& parcel) {
    Int pieces = 0;
    for (const Value& delivery : parcel["deliveries"].list()) pieces += pieces_of(state, delivery);
    return pieces;
}
std::string inventory_of(Int id) { return format_text("factory_parcel_%d", id); }

// Returns the place in the list, not the id, or -1 with nothing changed when there are already
// MAX_PARCELS.
Int create(GameState& state, const std::string& kind) {
    const Int place = all(state).size();
    if (place >= MAX_PARCELS) return -1;
    const Edit park = IndustrialPark::edit_data(state);
    const Int id = park["next_id"].whole();
    park["next_id"] = id + 1;
    park["parcels"].push(Dict{{"id", id},
                              {"kind", kind},
                              {"inventory", inventory_of(id)},
                              {"due", state.day + 1},
                              {"deliveries", List()}});
    state.inventories.set(inventory_of(id), Dict{{"size", SIZE}, {"kind", "factory_parcel"}, {"owner", 0}});
    return place;
}

// Takes the inventory away together with its parcel. If the first of three is empty, the third
// moves from place 2 to 1, so no place may be used after this.
void remove_empty(GameState& state) {
    List kept;
    const Value parcels = all(state);
    for (const Value& parcel : parcels.list()) {
        if (parcel["deliveries"].empty())
            state.inventories.erase(parcel["inventory"]);
        else
            kept.push(parcel);
    }
    if (kept.size() < parcels.size()) IndustrialPark::edit_data(state)["parcels"] = kept;
}

Int refund_value(const GameState& state, const Value& delivery) {
    // The noted refund goes first, even if it is 0, then what the receipt says was paid. Only a
    // delivery with neither is reckoned by price: 3 pieces of old "metal_waste" are worth 30.
    if (delivery.has("refund")) return delivery["refund"].whole();
    if (delivery.has("receipt")) return delivery["receipt"]["paid"].whole();
    const Value item = item_of(state, delivery);
    static const Dict OLD_PRICES{{"metal_waste", 10}, {"water", 12}};  // the others are what they were
    const Int price = OLD_PRICES.get(item["kind"], IndustrialPark::get_order_price(item["kind"]));
    return price * item["quantity"].whole();
}

// `total` is taken as given: it is neither added up from the prices nor compared with the cash
// here, so the caller has to do both.
std::string order(GameState& state, const Value& counts, Int total, const std::string& destination) {
    const Int place = create(state, "order");
    if (place < 0) return TOO_MANY;
    const Edit parcel = edit_parcel(state, place);
    const std::string inventory = parcel["inventory"].text();
    List deliveries;
    for (const auto& [key, count] : counts.dict()) {
        const std::string kind(key.text());
        const Int price = IndustrialPark::get_order_price(kind);
        // Each unit is a thing with its own delivery and receipt, so that some can be received and
        // the rest can wait.
        for (Int unit = 0; unit < count.whole(); ++unit) {
            const Int uid = state.add_item(kind, inventory, state.first_space(kind, inventory));
            // The parcel exists by now and may be partly filled, so after a refusal this state has
            // to be thrown away. The same holds for `dispatch`.
            if (uid == 0) return "订购包裹放不下。";
            deliveries.push(Dict{
                {"uid", uid},
                {"to", destination},
                {"inventory", destination == "warehouse" ? WAREHOUSE : "shop"},
                {"not_before", state.day + 1},
                {"refund", price},
                {"receipt", Dict{{"kind", kind}, {"quantity", 1}, {"unit_price", price}, {"paid", price}}}});
        }
    }
    parcel["deliveries"] = deliveries;
    parcel["receipt_version"] = 1;
    parcel["paid_total"] = total;
    parcel["delivered_paid"] = 0;
    parcel["refunded_paid"] = 0;
    state.cash -= total;
    return "";
}

std::string dispatch(GameState& state, const Value& moves) {
    const Int place = create(state, "exchange");
    if (place < 0) return TOO_MANY;
    const std::string inventory = all(state)[place]["inventory"];
    List deliveries;
    for (const Value& move : moves.list()) {
        const Int uid = move["uid"].whole();
        // A copy, as it has to tell the old place for the origin.
        const Value item = state.item(uid);
        const bool rotated = item["rotated"].flag();
        const Cell cell = state.first_space(item["kind"], inventory, rotated, uid);
        if (cell == GameState::NO_CELL) return "交换包裹放不下。";
        const Destination destination = destination_of(move);
        // Starts from the move itself, so a wanted cell or rotation in it travels along until
        // `Receiving` reads it.
        Dict delivery = move;
        delivery.set("to", destination.to);
        delivery.set("inventory", destination.inventory);
        delivery.erase("destination_inventory");
        delivery.set("origin_inventory", item["inventory"]);
        delivery.set("origin_cell", cell_of(item));
        delivery.set("origin_rotated", rotated);
        delivery.set("refund", 0);
        delivery.set("not_before", state.day + 1);
        deliveries.push(delivery);
        // The thing leaves its old place today, although it arrives tomorrow at the earliest. The
        // next one then finds its cells in the parcel taken.
        state.put_at(uid, inventory, cell, rotated);
    }
    edit_parcel(state, place)["deliveries"] = deliveries;
    return "";
}

Destination destination_of(const Value& move) {
    const std::string named = move.get("destination_inventory", move["inventory"].text());
    // Without a direction, a move into the warehouse goes there and any other goes home. A named
    // inventory is kept; without one the direction decides between shop and warehouse.
    const std::string to = move.get("to", move["inventory"] == WAREHOUSE ? "warehouse" : "home");
    return {to, !named.empty() ? named : to == "home" ? "shop" : WAREHOUSE};
}

// The goods that were ordered are gone, and paid back. Others go back to where they came from, at once where
// there is room.
void cancel(GameState& state, Int id, Int refund) {
    const Edit parcel = edit_parcel(state, place_of(state, id));
    const Value before = parcel;
    List returning;
    Receiving receiving(state);
    for (const Value& delivery : before["deliveries"].list()) {
        const Int uid = delivery["uid"].whole();
        if (before["kind"] == "order") {
            state.erase_item(uid);
            continue;
        }
        // The way back is a delivery in the opposite direction, with the old cell and rotation as
        // the wish.
        Dict back = origin_of(delivery, state.item(uid));
        back.set("uid", uid);
        back.set("to", back["origin_inventory"] == WAREHOUSE ? "warehouse" : "home");
        back.set("inventory", back["origin_inventory"]);
        back.set("cell", back["origin_cell"]);
        back.set("rotated", back["origin_rotated"]);
        back.set("refund", 0);
        back.set("not_before", state.day + 1);
        // Tried today, whatever the date says; only what finds no room waits for tomorrow in this
        // same parcel.
        if (!receiving.place(back)) returning.push(back);
    }
    state.cash += refund;
    // As a "return" its things are no longer sent on to the shop when the warehouse is full, but
    // wait for room there.
    parcel["kind"] = "return";
    parcel["cancelled"] = true;
    write_deliveries(parcel, returning);
    // A cancelled order has nothing to return, so its parcel vanishes here.
    remove_empty(state);
}

std::string deliver(GameState& state, Int id) {
    const Value& parcel = find(state, id);
    if (parcel.is_nothing() || parcel["due"].whole() > state.day) return "包裹尚未到达或已收完。";
    const Int received = Receiving(state).deliver(edit_parcel(state, place_of(state, id)));
    remove_empty(state);
    // Receiving even one piece counts as success; the others stay in the parcel.
    return received > 0 ? "" : "现在放不下，物资继续保留，腾出空位后可收货。";
}

// A large park has many parcels, and they all say the same: it is told once.
MorningNews morning(GameState& state) {
    const Value before = all(state);
    // Merging first frees cells for what arrives.
    bool changed = state.merge_stacks(WAREHOUSE) > 0;
    // One for all parcels, so that a place found full for one isn't tried for like things in the
    // next.
    Receiving receiving(state);
    Int received = 0, sent_on = 0, waiting = 0;
    for (Int place = 0; place < before.size(); ++place) {
        if (before[place]["due"].whole() > state.day) continue;
        received += receiving.deliver(edit_parcel(state, place));
        // Read again after delivering. What is left with a later day goes on or wasn't due yet,
        // and the rest waits for room.
        const Value& parcel = all(state)[place];
        for (const Value& delivery : parcel["deliveries"].list())
            (date_of(delivery, parcel) > state.day ? sent_on : waiting) += pieces_of(state, delivery);
        changed = changed || parcel != before[place];
    }
    remove_empty(state);
    // Raised once however many parcels changed, and not at all on a morning without change.
    if (changed) IndustrialPark::edit_data(state)["revision"] += 1;

    MorningNews news;
    if (received > 0) news.tell(MorningNews::gained, format_text("工厂包裹已送达%d件物资。", received));
    if (sent_on > 0)
        news.tell(MorningNews::failed, format_text("包裹还有%d件，厂库已满，次日转送小卖部。", sent_on));
    if (waiting > 0)
        news.tell(MorningNews::failed,
                  format_text("包裹还有%d件，物资继续保留，腾出空位后可收货。", waiting));
    return news;
}

}  // namespace FactoryParcels
