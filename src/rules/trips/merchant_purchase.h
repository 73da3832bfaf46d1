// Buying from a merchant, and giving back what was bought last as long as he stands in the store and nothing
// else has happened.
//
//     Dict quote = preview(cycle, "hardware", plan);                          // of a MerchantPlan
//     std::string refusal = explore_action(cycle, store, "merchant_buy", quote);
//     refusal = explore_action(cycle, store, "merchant_reset", preview_reset(cycle, "hardware"));
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class MerchantPlan;
namespace SnapshotChecks {
struct SavedWorld;
}

namespace MapMerchants {

// What a cart of packs comes to, with the reason why it can't be had: shelf, friendship or money. Quick
// enough for every hover.
struct Bill {
    Int count = 0, total = 0;
    std::string error;
};
Bill bill(const DayCycle& cycle, const std::string& merchant, const Value& cart);

// {merchant, cart, layout, bag, vehicle, target, context, minutes, fuel, stamina, count, total, error}. An
// order has the first six. Without a layout the goods find their places themselves; ordered from home, they
// are fetched there and back.
Dict preview(const DayCycle& cycle, const Value& order);
Dict preview(const DayCycle& cycle, const std::string& merchant, const MerchantPlan& plan);
std::string buy(DayCycle& cycle, const Value& expected);

// Something that he carries to another place, while he stands in the store:
// {merchant, uid, target, cell, rotated, context, error}.
Dict arrange_preview(const DayCycle& cycle, const std::string& merchant, Int uid, const std::string& target,
                     Cell cell, bool rotated);
std::string arrange(DayCycle& cycle, const Value& expected);

// The receipt, "merchant_reset" in the shop's record, keeps the world as it was before and after.
Dict preview_reset(const DayCycle& cycle,
                   const std::string& merchant);  // {merchant, token, total, count, error}
std::string undo(DayCycle& cycle, const Value& expected);
std::string finish(DayCycle& cycle, const Value& receipt);  // he leaves the store: {token}
void write_receipt(DayCycle& cycle, const Value& quote);
// What a receipt shares with the world that holds it needs no second look.
std::string reset_error(const Value& receipt, const SnapshotChecks::SavedWorld& world);

}  // namespace MapMerchants
