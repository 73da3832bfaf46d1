// Goods by mail. They are paid on the telephone and stand on the counter the next morning, a day later while
// the road is blocked. From there the player carries them onto the shop's floor; the shop doesn't open before
// the counter is clear. What hasn't come yet can be cancelled, for all that was paid.
//
// The orders lie in the shop's own record, parcel by parcel: {id, kind, price_version, paid, discount,
// event_factor, delivery_delay, ordered_day, due_day, status: "pending" or "delivered"}.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"
#include "rules/items/game_state.h"

class DayCycle;
class SaveStore;

class PhoneOrders {
public:
    // Parcels on their way and on the counter, together. Fuel counts apart, vessels for water don't count.
    static constexpr Int CAPACITY = 4, FUEL_CAPACITY = 20;
    static Int units_waiting(const Value& orders, bool fuel);  // that count, of the one sort or the other
    static constexpr const char* OVER_CASH = "现金还不够，请减少订购数量。";

    explicit PhoneOrders(DayCycle& cycle) : _cycle(cycle) {}

    const Value& record() const;
    std::vector<Value> pending() const { return _with("pending"); }
    std::vector<Value> delivered() const { return _with("delivered"); }
    bool blocks_opening() const { return !delivered().empty(); }
    static std::string name(const Value& order);  // as it was called when it was ordered

    // Parcels that were ordered alike, for one price and one day.
    struct Pile {
        Value first;
        std::vector<Int> parcels;
        Int size() const { return std::ssize(parcels); }
    };
    static std::vector<Pile> piles(const std::vector<Value>& orders);

    // What is charged today, with an `error` when the order would be refused. `order` wants it back as it
    // was.
    Dict preview(const std::string& kind, Int quantity = 1) const;
    std::string order(SaveStore& store, const Value& expected);
    std::string cancel(SaveStore& store, const std::vector<Int>& parcels);
    bool has_room(const std::string& kind, Int quantity) const;  // on the floor, as it is now

    // A parcel from the counter, put onto a cell. There it may join a stack that is the same, as a whole.
    struct PickupPlan {
        std::string error;
        std::string kind;
        Int quantity = 1;
        Dict state;
        Int merge = 0;  // the stack that it joins
    };
    PickupPlan pickup_preview(Int id, Cell cell, bool rotated = false,
                              const std::string& inventory = "shop") const;
    std::string pickup(SaveStore& store, Int id, Cell cell, bool rotated = false,
                       const std::string& inventory = "shop");
    // All of them that find room on the floor, wherever that is, and turned where they only fit so.
    std::string store_away(SaveStore& store, const std::vector<Int>& parcels);

    Int morning();  // how many have arrived

    static std::string validation_error(const Value& record, Int day);

private:
    std::vector<Value> _with(const char* status) const;
    const Value& _find(Int id) const;
    std::string _refusal(const Value& quote) const;
    using Step = std::function<std::string(PhoneOrders& copy)>;
    std::string _act(SaveStore& store, const Step& step);
    std::string _apply_order(const Value& expected);
    std::string _apply_cancel(Int id);
    std::string _apply_pickup(Int id, Cell cell, bool rotated, const std::string& inventory);
    std::string _apply_store(const std::vector<Int>& parcels);
    GameState::Spot _room_for(Int id) const;
    void _remove(Int id);

    DayCycle& _cycle;
};
