// What the record of the older factory has to look like: no gram of meat and no coin is lost.
#include <algorithm>
#include <set>

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/industry/remote_factory.h"
#include "rules/livestock/livestock.h"

using namespace SnapshotChecks;

namespace {

// Judges a saved factory record and returns the text of the first thing wrong, or an empty text.
// The record's own fields come first, then each batch, the history, and last the stock and
// shipments, since the later steps take for granted the lists that the first has proved.
// SavedFactory and SavedBatch carry an entry together with what it has to be compared with. One
// set of ids runs through batches and shipments, so the two can't share one.
struct SavedFactory {
    const Value& entries;
    Int day;
    const Value& items;
    // Read from entries, which therefore has to stay declared above it.
    Int next_id = entries["next_id"].whole();
};
using Factory = const SavedFactory&;

// The counterpart of part_of: a known kind of meat, one piece, weighing at least 1g and no more
// than a full piece of that kind.
bool is_part(const Value& part) {
    const auto size = std::ranges::find(Livestock::MEAT, part["kind"].text(), &Livestock::MeatSize::kind);
    return size != std::end(Livestock::MEAT) && part["props"].is_dict() &&
           part["mass"].is_whole(1, size->grams) && part["quantity"] == 1 &&
           part["unit_mass"] == part["mass"];
}
bool are_parts(const Value& parts) { return std::ranges::all_of(parts.list(), is_part); }

// Only ids from BUILDS may appear, so renaming one there makes older records with the former id
// invalid.
bool are_builds(const Value& builds) {
    return std::ranges::all_of(builds.dict(), [](const auto& entry) {
        const auto known = [&](const RemoteFactory::Build& build) { return entry.key == build.id; };
        return std::ranges::any_of(RemoteFactory::BUILDS, known) && whole<1>(entry.value);
    });
}

// Goes from the shape to the content. Keep new entries behind those that prove the fields they
// read.
constexpr Check<SavedFactory> FACTORY[] = {
    {[](Factory factory) { return factory.entries["version"] == 1; }, "工厂版本无效。"},
    {[](Factory factory) {
         return are_counts(factory.entries, {"revision", "next_id", "pig_day", "pig_used", "staff_day"});
     },
     "工厂计数无效。"},
    {[](Factory factory) {
         const Value& record = factory.entries;
         // The day's share can't exceed what the pigs give, and neither the pigs nor the employee
         // can have a day in the future.
         return factory.next_id >= 1 && record["pig_used"].whole() <= RemoteFactory::PIG_GRAMS_A_DAY &&
                record["pig_day"].whole() <= factory.day && record["staff_day"].whole() <= factory.day;
     },
     "工厂供货日期或份额无效。"},
    {[](Factory factory) {
         return std::ranges::all_of(std::array<KeyView, 3>{"orders", "raw", "stock"},
                                    [&](const KeyView& key) {
                                        // One limit serves all three lists. For orders it is wider
                                        // than the 64 at which preview stops taking new ones.
                                        const Value& list = factory.entries[key];
                                        return list.is_list() && list.size() <= RemoteFactory::MOST_PARTS;
                                    });
     },
     "工厂记录无效。"},
    {[](Factory factory) { return factory.entries["builds"].is_dict(); }, "工厂建设记录无效。"},
    {"builds", are_builds, "工厂建设日期无效。"},
};

// Batches

struct SavedBatch {
    const Value& entries;
    Factory factory;
    // The members are filled in the order they stand in, and given needs both status and home, so
    // it has to come last.
    const std::string& status = entries["status"];
    Int home = entries["home_g"].whole(), stock = entries["stock_g"].whole();
    Int given = status == "waiting" ? 0 : home;  // of the meat from home, what the factory has by now
};
using Batch = const SavedBatch&;

// Both marks that order sets must be on the item, and the hold must name this batch and no other.
bool is_reserved(const Value& part, Batch batch) {
    const Value& state = batch.factory.items[part["uid"].whole()]["state"];
    return part["uid"].is_whole() && whole<1>(part["mass"]) && state["factory_hold"] == batch.entries["id"] &&
           state["locked"].flag();
}
// The promise must not be more than the whole stack weighs. keep_promises restores this after a
// stack was parted.
bool is_there(const Value& part, Batch batch) {
    const Value& meat = batch.factory.items[part["uid"].whole()];
    return part["mass"].whole() <= product(Livestock::mass(meat), meat["quantity"].whole());
}

std::string reservation_error(Batch batch) {
    // Later states keep their old list of parts although the stacks have been cut by then, so only
    // a waiting batch is compared with the items.
    if (batch.status != "waiting") return "";
    const auto& parts = batch.entries["parts"].list();
    const auto all = [&](bool (*holds)(const Value&, Batch)) {
        return std::ranges::all_of(parts, [&](const Value& part) { return holds(part, batch); });
    };
    if (!all(is_reserved)) return "工厂预留原料无效。";
    if (!all(is_there)) return "预留原料超过实际重量。";
    // Single reservations may be fine and still not add up, so their sum has to match the meat
    // promised from home.
    return RemoteFactory::mass_of(batch.entries["parts"]) == batch.home ? "" : "工厂预留重量不一致。";
}

constexpr Check<SavedBatch> BATCH[] = {
    {[](Batch batch) { return batch.entries.is_dict(); }, "生产批次无效。"},
    {[](Batch batch) {
         return are_counts(batch.entries, {"id", "count", "paid", "day", "home_g", "industry", "industry_day",
                                           "start", "due", "left", "raw_due"});
     },
     "生产批次数值无效。"},
    {[](Batch batch) {
         const Value& entries = batch.entries;
         const Int count = entries["count"].whole();
         // left is never zero in a saved batch, because collect removes the batch together with
         // its last can.
         return entries["id"].is_whole(1, batch.factory.next_id - 1) && (count == 5 || count == 10) &&
                entries["left"].is_whole(1, count) && entries["day"].whole() <= batch.factory.day &&
                is_one_of(batch.status,
                          {"waiting", "transit", "queued", "producing", "shipping", "arrived"}) &&
                entries["parts"].is_list() && entries["materials"].is_list() &&
                entries["due"] == sum(entries["start"].whole(), RemoteFactory::DAYS_TO_SHOP);
     },
     "生产批次状态无效。"},
    {[](Batch batch) {
         const Value& entries = batch.entries;
         const Int bought = sum(entries["buy_g"].whole(), entries["industry"].whole());
         // The four sources must fill the cans exactly: for 5 cans, 200g from home, 100g from
         // stock, 150g from the pigs and 50g bought make 500g.
         return are_counts(entries, {"stock_g", "buy_g"}) && entries["bill"].is_dict() &&
                sum(sum(batch.home, batch.stock), bought) ==
                    entries["count"].whole() * RemoteFactory::GRAMS_A_CAN &&
                entries["stock_parts"].is_list() && entries["home_parts"].is_list();
     },
     "生产材料来源不守恒。"},
    {"bill", [](const Value& bill) { return are_counts(bill, {"meat", "pack", "labor", "delivery"}); },
     "生产账单无效。"},
    {"bill",
     [](const Value& bill, Batch batch) {
         const Int material = sum(bill["meat"].whole(), bill["pack"].whole()),
                   service = sum(bill["labor"].whole(), bill["delivery"].whole());
         // cancel pays back what stands in paid, so it has to equal the sum of the bill.
         return batch.entries["paid"] == sum(material, service);
     },
     "生产账单合计不一致。"},
    {"materials", are_parts, "生产原料回执无效。"},
    {"materials",
     [](const Value& parts, Batch batch) {
         // Bought meat and meat from the pigs are never listed as parts. With 200g from stock and
         // 300g from home, materials weigh 200g while the batch waits and 500g after the handover.
         return RemoteFactory::mass_of(parts) == batch.stock + batch.given;
     },
     "生产原料重量不守恒。"},
    {[](Batch batch) {
         return are_parts(batch.entries["stock_parts"]) && are_parts(batch.entries["home_parts"]);
     },
     "生产来源回执无效。"},
    {[](Batch batch) {
         // The sources are weighed apart as well, since cancel returns each list to a different
         // owner and a right total could hide a swap.
         return RemoteFactory::mass_of(batch.entries["stock_parts"]) == batch.stock &&
                RemoteFactory::mass_of(batch.entries["home_parts"]) == batch.given;
     },
     "生产来源重量不一致。"},
    {reservation_error},
};

// Goes both ways: each batch is compared with its items, and then each item's hold with the
// batches.
std::string batches_error(Factory factory, std::set<Int>& ids) {
    std::set<Int> waiting;
    for (const Value& entries : factory.entries["orders"].list()) {
        if (std::string error = first_error<SavedBatch>(BATCH, {entries, factory}); !error.empty())
            return error;
        const Int id = entries["id"].whole();
        // insert tells whether the id was new, so a second batch with the same id is refused.
        if (!ids.insert(id).second) return "生产批次状态无效。";
        if (entries["status"] == "waiting") waiting.insert(id);
    }
    // Comes after the loop, when every waiting batch is known. A hold without such a batch would
    // keep the player's meat blocked with nobody to release it.
    for (const auto& [uid, item] : factory.items.dict()) {
        const Value* hold = item["state"].find("factory_hold");
        if (hold && !waiting.contains(hold->whole())) return "工厂原料预留没有对应待交付订单。";
    }
    return "";
}

// The rest

std::string history_error(Factory factory) {
    const Value& history = factory.entries["history"];
    if (!history.is_list() || history.size() > RemoteFactory::MOST_HISTORY) return "工厂送货历史无效。";
    // Ids in the history only have to be below next_id; they aren't put into the shared set.
    const bool is_sound = std::ranges::all_of(history.list(), [&](const Value& batch) {
        return batch["id"].is_whole(1, factory.next_id - 1) &&
               (batch["count"] == 5 || batch["count"] == 10) && are_counts(batch, {"paid", "home_g"}) &&
               batch["received"].is_whole(1, factory.day);
    });
    return is_sound ? "" : "已收工厂账单无效。";
}

std::string meat_error(Factory factory, std::set<Int>& ids) {
    if (!are_parts(factory.entries["stock"])) return "厂内原料无效。";
    for (const Value& shipment : factory.entries["raw"].list()) {
        // insert stands last, so an id is noted only once the rest of the shipment has passed. The
        // set already holds the batches' ids, which is why batches_error has to run before this.
        const bool is_sound = shipment["id"].is_whole(1, factory.next_id - 1) && whole<1>(shipment["due"]) &&
                              shipment["parts"].is_list() && ids.insert(shipment["id"].whole()).second;
        if (!is_sound) return "原料运输回执无效。";
        if (!are_parts(shipment["parts"])) return "托运原料无效。";
    }
    return "";
}

}  // namespace

std::string RemoteFactory::validation_error(const Value& record, Int day, const Value& items) {
    const SavedFactory factory{record, day, items};
    std::set<Int> ids;
    // This has to be first: the steps below walk through orders, stock and raw as lists without
    // asking again.
    if (std::string error = first_error<SavedFactory>(FACTORY, factory); !error.empty()) return error;
    if (std::string error = batches_error(factory, ids); !error.empty()) return error;
    if (std::string error = history_error(factory); !error.empty()) return error;
    return meat_error(factory, ids);
}
