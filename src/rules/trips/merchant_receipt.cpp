// The receipt of the last purchase: the world as it was before and after. As long as it is still as after, it
// can become what it was before.
#include "base/outside.h"
#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/day/day_cycle.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/merchants.h"

namespace MapMerchants {

static constexpr Int BOUGHT_THERE = 2, BOUGHT_FROM_HOME = 3;  // its versions; 1 is that of old saves

// The quote has the world before in it.
void write_receipt(DayCycle& cycle, const Value& quote) {
    // A purchase made on a visit gets seven entries; one from home gets stamina_cost as an eighth.
    // The checks for saves count on these numbers.
    const bool is_there = active(cycle.state);
    Dict receipt{{"version", is_there ? BOUGHT_THERE : BOUGHT_FROM_HOME},
                 {"merchant", quote["merchant"]},
                 {"total", quote["total"]},
                 {"count", quote["count"]},
                 {"token", Outside::secret()},
                 {"before", quote["context"]},
                 {"after", context(cycle)}};
    if (!is_there) receipt.set("stamina_cost", quote["stamina"]);
    cycle.state.inventories.edit("shop")["merchant_reset"] = receipt;
}

static const Value& receipt_of(const DayCycle& cycle) {
    return cycle.state.inventories["shop"]["merchant_reset"];
}

// Without a receipt for this merchant the token stays empty and the sums stay 0. With one, they
// are filled in even if an error follows, so the purchase can still be shown with the reason why
// it can't be undone.
Dict preview_reset(const DayCycle& cycle, const std::string& merchant) {
    const Value& receipt = receipt_of(cycle);
    Dict quote{{"merchant", merchant}, {"token", ""}, {"total", 0}, {"count", 0}, {"error", ""}};
    if (receipt.empty() || receipt["merchant"] != merchant) {
        quote.set("error", "这里没有可撤回的成交。");
        return quote;
    }
    for (const KeyView& entry : {KeyView("token"), KeyView("total"), KeyView("count")})
        quote.set(entry, receipt[entry]);
    if (!trade_refusal(cycle).empty())
        quote.set("error", "请先结束当前外出或柜台交易。");
    else if (context(cycle) != receipt["after"])
        quote.set("error", "货物或经营状态已变化，不能撤回这笔成交。");
    return quote;
}

// What he has learnt meanwhile he still knows, and no uid is given twice.
std::string undo(DayCycle& cycle, const Value& expected) {
    // The token is part of the comparison, so a quote made for an earlier purchase can't undo a
    // later one at the same merchant.
    const Dict quote = preview_reset(cycle, expected["merchant"]);
    if (quote != expected) return "成交记录已变化，请重新重置。";
    if (!quote["error"].text().empty()) return quote["error"];
    Value world = receipt_of(cycle)["before"];
    // If the next uid was 40 before the purchase and is 43 now, the restored world goes on from
    // 43, and 40 to 42 aren't handed out again.
    world.set("next_uid", cycle.state.next_uid);
    if (const Value& learnt = TutorialProgress::record_of(cycle.state); !learnt.is_nothing())
        world.edit("inventories")["shop"]["tutorial"] = learnt;
    return cycle.restore(SaveSnapshot(world));
}

std::string finish(DayCycle& cycle, const Value& receipt) {
    const Value& token = receipt_of(cycle)["token"];
    // Without a receipt there is no token, and a request that lacks one too would compare as
    // equal; asking for text first rules that out.
    if (!token.is_text() || receipt["token"] != token) return "成交记录已变化，请重新离开店铺。";
    cycle.state.inventories.edit("shop").erase("merchant_reset");
    return "";
}

// What a save may say.

namespace {

// Only refers to the entries and the world, so both must outlive it. The members below are worked
// out from entries in the order of declaration, so entries has to stay first.
struct SavedReceipt {
    const Value& entries;
    const SnapshotChecks::SavedWorld& now;
    const Value &before = entries["before"], &after = entries["after"];
    Int version = entries["version"].whole();
    // Positive when something went down: cash of 100 before and 70 after gives 30.
    Int spent(const KeyView& what) const { return difference(before[what].whole(), after[what].whole()); }
};
using Receipt = const SavedReceipt&;

std::string world_error(Receipt receipt, const KeyView& which) {
    const Value &world = receipt.entries[which], &shop = world["inventories"]["shop"];
    // Neither world may lie ahead of the day of the save, nor hold a receipt of its own, which
    // would nest worlds within worlds.
    if (!world["day"].is_whole(1, receipt.now.day) || !shop.is_dict() || shop.has("merchant_reset"))
        return "采购重置库存记录无效。";
    const Value& known = receipt.now.sound["inventories"]["shop"]["merchant_reset"][which];
    // A world that shares its data with the one in the same place of now.sound skips the full
    // validation below.
    if (known.is_dict() && known.shares_with(world)) return "";
    // A copy, because follow brings it from the current items to those of the receipt's world, and
    // the other world must start from the same places again.
    ItemPlaces places = receipt.now.places;
    places.follow(receipt.now.items, world["items"]);
    const std::string fault = SnapshotChecks::validation_error(world, places, receipt.now.sound);
    return fault.empty() ? "" : "采购重置记录：" + fault;
}

// Version 1 has no entry for the cost, so it is fixed at 10. Version 2 has none either and comes
// to 0, as nobody walks anywhere during a visit.
Int stamina_cost(Receipt receipt) {
    constexpr Int IN_OLD_SAVES = 10;
    return receipt.version == 1 ? IN_OLD_SAVES : receipt.entries["stamina_cost"].whole();
}

// Buying during a visit takes no time and leaves the visit's record as it was, so any difference
// between the two worlds speaks against the receipt.
bool stays_in_store(Receipt receipt) {
    const Value &there = receipt.before["inventories"]["shop"]["merchant_visit"],
                &after = receipt.after["inventories"]["shop"]["merchant_visit"];
    return receipt.spent("minute") == 0 && there == after && there["merchant"] == receipt.entries["merchant"];
}

constexpr SnapshotChecks::Check<SavedReceipt> CHECKS[] = {
    {[](Receipt receipt) {
         // With the exact count an extra entry is refused, even if all the expected ones are
         // there.
         const Int entries = receipt.version == BOUGHT_FROM_HOME ? 8 : 7;
         return receipt.entries["version"].is_whole(1, BOUGHT_FROM_HOME) &&
                receipt.entries.size() == entries && find(receipt.entries["merchant"]);
     },
     "采购重置记录无效。"},
    {[](Receipt receipt) {
         // At least one pack for at least 1 in cash, and no more packs than the merchant's full
         // shelf holds today.
         return receipt.entries["total"].is_whole(1, INT64_MAX) &&
                receipt.entries["count"].is_whole(1, capacity(receipt.entries["merchant"])) &&
                receipt.entries["token"].text().size() == 32;
     },
     "采购重置金额或凭据无效。"},
    {[](Receipt receipt) { return world_error(receipt, "before"); }},
    {[](Receipt receipt) { return world_error(receipt, "after"); }},
    {"stamina_cost", SnapshotChecks::whole<0, 100>, "采购赶路体力无效。"},
    {[](Receipt receipt) {
         // Before and after must differ by just what the purchase cost: the same day, cash down by
         // the total and stamina down by the cost of the way.
         const Int tired = difference(receipt.before["survival"]["stamina"].whole(),
                                      receipt.after["survival"]["stamina"].whole());
         return receipt.spent("day") == 0 && receipt.spent("cash") == receipt.entries["total"].whole() &&
                tired == stamina_cost(receipt);
     },
     "采购重置收支不一致。"},
    {[](Receipt receipt) { return receipt.version != BOUGHT_THERE || stays_in_store(receipt); },
     "采购重置位置不一致。"},
    {[](Receipt receipt) {
         return receipt.before["survival"]["meals_eaten"].whole() ==
                receipt.after["survival"]["meals_eaten"].whole();
     },
     "采购重置食物额度不一致。"},
};

}  // namespace

std::string reset_error(const Value& receipt, const SnapshotChecks::SavedWorld& world) {
    return SnapshotChecks::first_error<SavedReceipt>(CHECKS, {receipt, world});
}

}  // namespace MapMerchants
