// What a saved industrial park has to look like: every thing on its way belongs to one delivery, and every
// coin of an order is accounted for.
#include <set>

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/scrap_station.h"
#include "rules/items/game_state.h"

using namespace SnapshotChecks;
using IndustrialPark::WAREHOUSE;

namespace {

// The upper limit for saved amounts. Two of them multiplied give at most 10^18, which still fits
// into 64 bits.
constexpr Int MOST = 1'000'000'000;

// True only if each of the named fields is a whole number from 0 to MOST.
bool are_amounts(const Value& record, std::initializer_list<KeyView> keys) {
    return std::ranges::all_of(keys, [&](const KeyView& key) { return record[key].is_whole(0, MOST); });
}

// The record

struct SavedPark {
    // Holds references only, so the record, items and inventories must outlive it. Parcels and
    // deliveries reach the day and the goods through it.
    const Value& entries;
    Int day;
    const Value &items, &inventories;
};
using Park = const SavedPark&;

// The message belongs to the rule that fails, and the order counts: the types of the amounts are
// settled before later rules compare them.
constexpr Check<SavedPark> PARK[] = {
    {[](Park park) { return park.entries["version"] == 1; }, "产业园版本无效。"},
    {"production_version", whole<2, 3>, "工厂生产规则版本无效。"},
    {[](Park park) {
         return are_amounts(park.entries,
                            {"revision", "level", "next_id", "last_settled", "maintenance_debt"});
     },
     "产业园数值无效。"},
    {[](Park park) {
         // The last settled day has to be the day before the saved one: on day 12 it is 11. A park
         // without the cannery is refused, and so is one with more factories than there are kinds.
         const Value& factories = park.entries["factories"];
         return park.entries["level"].is_whole(1, 3) && park.entries["next_id"].whole() >= 1 &&
                park.entries["last_settled"] == difference(park.day, 1) && factories.has("cannery") &&
                factories.size() <= std::ssize(IndustrialPark::kinds());
     },
     "工厂生产日期或厂区无效。"},
    {[](Park park) { return park.inventories.has(WAREHOUSE); }, "缺少共享厂库。"},
};

// Factories

struct SavedFactory {
    // One factory beside its kind, which validation_error looks up by the key in the record.
    const Value& entries;
    const FactoryKind& kind;
    Int day;
    // Worked out from the two members above, so it must stay below them. With 10 a machine and 3
    // machines it is 30; a record without equipment counts as one machine.
    Int capacity = kind.capacity * entries.get("equipment", 1);
};
using Factory = const SavedFactory&;

// The number of machines is checked before the rules that use the capacity, since the capacity is
// derived from it.
constexpr Check<SavedFactory> FACTORY[] = {
    {[](Factory factory) {
         return factory.kind.exists() && factory.entries["owned"] == true &&
                factory.entries["running"].is_flag();
     },
     "工厂设备状态无效。"},
    {"auto_home_delivery", flag, "工厂自动送店设置无效。"},
    {"equipment", whole<1, IndustrialPark::MAX_EQUIPMENT>, "工厂设备数量无效。"},
    {[](Factory factory) {
         // A scrap station stays with one unit of equipment and needs the seed that build gave it.
         return !factory.kind.is_scrap_station() || (factory.entries.get("equipment", 1) == 1 &&
                                                     factory.entries["salvage_seed"].is_whole(1, MOST));
     },
     "废品站人员或回收种子无效。"},
    {[](Factory factory) { return factory.entries["target"].is_whole(0, factory.capacity); },
     "工厂设备状态无效。"},
    {[](Factory factory) { return are_counts(factory.entries, {"last_count", "last_day"}); },
     "工厂产量记录无效。"},
    {[](Factory factory) {
         // The last output can't exceed what the machines can make, and its day must lie before
         // the present one. The zeros of a new factory pass.
         return factory.entries["last_count"].whole() <= factory.capacity &&
                factory.entries["last_day"].whole() < factory.day;
     },
     "工厂产量或结算日无效。"},
};

// Parcels

struct SavedParcel {
    // A parcel with the park around it, as its id, its dates and its inventory can only be judged
    // against that.
    const Value& entries;
    Park park;
    const std::string& kind = entries["kind"];
    // Set by the mere presence of the field; whether the version is right is a rule of its own. It
    // decides which rules about money apply.
    bool has_receipts = entries.has("receipt_version");
};
using Parcel = const SavedParcel&;

// A rule with a key applies where the key is present, and the rules without one say what may not
// be missing.
constexpr Check<SavedParcel> PARCEL[] = {
    {[](Parcel parcel) {
         // Ids have been given out below next_id, so with next_id 5 they run from 1 to 4. What is
         // sent on day 1 is due on day 2, hence the lowest date; the highest is tomorrow. A date
         // in the past is fine. The inventory's name has to be the one derived from the id.
         const Value &id = parcel.entries["id"], &deliveries = parcel.entries["deliveries"];
         const std::string& inventory = parcel.entries["inventory"];
         return id.is_whole(1, parcel.park.entries["next_id"].whole() - 1) &&
                is_one_of(parcel.kind, {"order", "exchange", "overflow", "return"}) &&
                parcel.entries["due"].is_whole(2, sum(parcel.park.day, 1)) &&
                inventory == FactoryParcels::inventory_of(id.whole()) &&
                parcel.park.inventories.has(inventory) && deliveries.is_list() && !deliveries.empty() &&
                deliveries.size() <= FactoryParcels::MAX_PARCEL_ITEMS;
     },
     "工厂运输状态无效。"},
    {"cancelled",
     [](const Value& cancelled, Parcel parcel) { return cancelled == (parcel.kind == "return"); },
     "包裹取消状态无效。"},
    {[](Parcel parcel) { return parcel.kind != "return" || parcel.entries["cancelled"].flag(); },
     "退回包裹缺少取消回执。"},
    {"receipt_version",
     [](const Value& version, Parcel parcel) { return parcel.kind == "order" && version == 1; },
     "包裹支付版本无效。"},
    {[](Parcel parcel) {
         return !parcel.has_receipts ||
                are_amounts(parcel.entries, {"paid_total", "delivered_paid", "refunded_paid"});
     },
     "包裹账单金额无效。"},
    {[](Parcel parcel) {
         // An order still on its way has been paid for and has had nothing refunded.
         return !parcel.has_receipts ||
                (parcel.entries["paid_total"].whole() > 0 && parcel.entries["refunded_paid"] == 0);
     },
     "在途订单支付或退款状态无效。"},
    {[](Parcel parcel) {
         // Without a receipt version none of the sums may be there, so a bill is either complete
         // or absent.
         const Value& bill = parcel.entries;
         return parcel.has_receipts ||
                !(bill.has("paid_total") || bill.has("delivered_paid") || bill.has("refunded_paid"));
     },
     "包裹缺少支付版本。"},
};

// Deliveries

struct SavedDelivery {
    // A delivery with the thing it carries, found by uid among the saved items. The first rule in
    // DELIVERY makes sure that it was found.
    const Value& entries;
    Parcel parcel;
    const Value& item = parcel.park.items[entries["uid"].whole()];
    const std::string &to = entries["to"], &from = entries["origin_inventory"];
};
using Delivery = const SavedDelivery&;

// Accepts the shop, the warehouse and numbered boxes as a place to go to or come from. A parcel's
// own inventory isn't one.
bool is_storage(const std::string& inventory) {
    static const std::string BOX = "container_";
    if (inventory == "shop" || inventory == WAREHOUSE) return true;
    const std::string number = inventory.starts_with(BOX) ? inventory.substr(BOX.size()) : "";
    // The number has no leading zero and at most 18 digits, so it fits into 64 bits.
    // "container_12" passes; "container_012", "container_0" and "container_" don't.
    return !number.empty() && number[0] != '0' && number.size() < 19 &&
           number.find_first_not_of("0123456789") == std::string::npos;
}

// Tests against the largest grid there can be, not against the inventory in question. NO_CELL is
// accepted as well, for a delivery without a fixed place.
bool is_place(const Value& value) {
    const Cell cell = value.cell();
    const bool is_in_a_grid = cell.x >= 0 && cell.x < GameState::MOST_CELLS_A_SIDE && cell.y >= 0 &&
                              cell.y < GameState::MOST_SHOP_ROWS;
    return value.is_cell() && (cell == GameState::NO_CELL || is_in_a_grid);
}

// A scrap station may have found various things, while another factory makes its one product.
bool is_product(Delivery delivery) {
    const FactoryKind& producer = IndustrialPark::kind(delivery.entries["producer"]);
    const std::string& kind = delivery.item["kind"];
    return producer.exists() &&
           (producer.is_scrap_station() ? ScrapStation::finds(kind) : kind == producer.product);
}

constexpr Check<SavedDelivery> DELIVERY[] = {
    {[](Delivery delivery) {
         // The thing must exist and lie in this very parcel's inventory. Otherwise it could be in
         // two places at once, or be lost.
         return delivery.entries["uid"].is_whole() && delivery.item.is_dict() &&
                delivery.item["inventory"] == delivery.parcel.entries["inventory"] &&
                is_one_of(delivery.to, {"home", "warehouse"}) && IndustrialPark::transferable(delivery.item);
     },
     "包裹物资不守恒。"},
    {"cell", is_place, "包裹落点无效。"},
    {"rotated", flag, "包裹方向无效。"},
    {"inventory",
     [](const Value& inventory, Delivery delivery) {
         // Both sides must agree: the warehouse goes with "warehouse", the shop and the boxes with
         // "home".
         return is_storage(inventory) && (inventory == WAREHOUSE) == (delivery.to == "warehouse");
     },
     "包裹目标库存无效。"},
    {"not_before",
     [](const Value& day, Delivery delivery) { return day.is_whole(2, sum(delivery.parcel.park.day, 1)); },
     "包裹送达日期无效。"},
    {"forwarded",
     [](const Value& forwarded, Delivery delivery) {
         // If it is there it must be true; false isn't a valid way of saying no.
         return forwarded == true && delivery.to == "home" && delivery.parcel.kind != "return";
     },
     "包裹转送状态无效。"},
    {[](Delivery delivery) {
         // The three fields about the origin belong together: as soon as one is there, the others
         // must be there and valid.
         const Value& origin = delivery.entries;
         const bool is_told =
             origin.has("origin_inventory") || origin.has("origin_cell") || origin.has("origin_rotated");
         return !is_told || (is_storage(delivery.from) && is_place(origin["origin_cell"]) &&
                             origin["origin_rotated"].is_flag());
     },
     "包裹原路回执无效。"},
    {[](Delivery delivery) {
         // A return goes back exactly where it came from, down to the cell and the rotation, so
         // its origin can't be missing.
         const Value& way = delivery.entries;
         return delivery.parcel.kind != "return" ||
                (way.has("origin_inventory") && way["inventory"] == way["origin_inventory"] &&
                 way["cell"] == way["origin_cell"] && way["rotated"] == way["origin_rotated"] &&
                 (delivery.to == "warehouse") == (delivery.from == WAREHOUSE));
     },
     "退回物资没有按原路返还。"},
    {[](Delivery delivery) {
         // Overflow is what a factory made and sends on from the warehouse to the shop. It has to
         // name a producer that can make the thing, and a day up to the present one.
         return delivery.parcel.kind != "overflow" ||
                (is_product(delivery) &&
                 delivery.entries["produced_day"].is_whole(1, delivery.parcel.park.day) &&
                 delivery.to == "home" && delivery.from == WAREHOUSE);
     },
     "溢出成品回执无效。"},
    {[](Delivery delivery) {
         return delivery.parcel.kind != "order" || IndustrialPark::get_order_price(delivery.item["kind"]) > 0;
     },
     "订购物资不在目录内。"},
    {"refund",
     [](const Value& refund, Delivery delivery) {
         // Only an order can give money back; for other kinds the one valid value is 0.
         return refund.is_whole(0, delivery.parcel.kind == "order" ? MOST : 0);
     },
     "包裹退款金额无效。"},
};

// What was paid for one delivery, beside the thing itself and the refund promised for it.
struct SavedReceipt {
    const Value& entries;
    const Value &item, &refund;
};
using Receipt = const SavedReceipt&;

constexpr Check<SavedReceipt> RECEIPT[] = {
    {[](Receipt receipt) {
         return receipt.entries.is_dict() && receipt.entries["kind"] == receipt.item["kind"];
     },
     "支付物资回执无效。"},
    {[](Receipt receipt) {
         // Comes before the multiplication in the next rule, which relies on these limits.
         const Value& paid = receipt.entries;
         return paid["quantity"].is_whole(1, MOST) && paid["unit_price"].is_whole(1, MOST) &&
                paid["paid"].is_whole(1, MOST);
     },
     "支付回执数值无效。"},
    {[](Receipt receipt) {
         const Value& paid = receipt.entries;
         // Ties the money to the goods: 5 units at 12 must show 60 paid and 60 as refund, and the
         // stack must still hold 5.
         return paid["quantity"] == receipt.item["quantity"] && receipt.refund == paid["paid"] &&
                paid["paid"] == product(paid["quantity"].whole(), paid["unit_price"].whole());
     },
     "退款与实际付款不一致。"},
};

// With receipts, each delivery needs a valid one. Without them, a receipt is refused, and so is a
// refund on an order; other kinds may carry their refund of 0.
std::string payment_error(Delivery delivery) {
    const Value& paid = delivery.entries;
    if (delivery.parcel.has_receipts)
        return first_error<SavedReceipt>(RECEIPT, {paid["receipt"], delivery.item, paid["refund"]});
    const bool is_half_told = paid.has("receipt") || (paid.has("refund") && delivery.parcel.kind == "order");
    return is_half_told ? "订单退款缺少完整支付回执。" : "";
}

// All of a park's parcels, in their order.
class Parcels {
public:
    // Collects ids and uids across the parcels, so it notices what no parcel shows by itself. As
    // the sets are not emptied, error() is meant for one call per object.
    explicit Parcels(Park park) : _park(park) {}

    std::string error() {
        const Value& parcels = _park.entries["parcels"];
        if (!parcels.is_list() || parcels.size() > FactoryParcels::MAX_PARCELS) return "工厂包裹记录无效。";
        // Stops at the first parcel with an error and passes its message on.
        for (const Value& parcel : parcels.list())
            if (std::string error = _error_of({parcel, _park}); !error.empty()) return error;
        return "";
    }

private:
    std::string _error_of(Parcel parcel) {
        // Goes first, so that below the id is in range, the deliveries are a list and there is at
        // least one of them.
        if (std::string error = first_error<SavedParcel>(PARCEL, parcel); !error.empty()) return error;
        if (!_ids.insert(parcel.entries["id"].whole()).second) return "工厂运输状态无效。";
        const Int due = parcel.entries["due"].whole();
        // Starts from the highest number, so the first delivery sets it. The sum starts with what
        // has been paid for goods already delivered.
        Int earliest = INT64_MAX, paid = parcel.entries["delivered_paid"].whole();
        for (const Value& entries : parcel.entries["deliveries"].list()) {
            const SavedDelivery delivery{entries, parcel};
            // The set is shared by the parcels, so a thing is refused in a second parcel just as
            // in a second delivery of the same one.
            if (!_things.insert(entries["uid"].whole()).second) return "包裹物资不守恒。";
            if (std::string error = first_error<SavedDelivery>(DELIVERY, delivery); !error.empty())
                return error;
            if (std::string error = payment_error(delivery); !error.empty()) return error;
            // A delivery without its own date counts with the date of the parcel.
            earliest = std::min(earliest, entries.get("not_before", due));
            paid += entries["receipt"]["paid"].whole();
        }
        // The parcel is due with its earliest delivery. Due on day 5 with deliveries for 5 and 7
        // passes; with 6 and 7 it doesn't.
        if (earliest != due) return "包裹日期与物资送达日期不一致。";
        // What has arrived and what is on its way must make up the payment: 100 paid, 40
        // delivered, 60 in receipts. Parcels without receipts have no sum to compare.
        const bool adds_up = !parcel.has_receipts || parcel.entries["paid_total"] == paid;
        return adds_up ? "" : "订单实付金额不守恒。";
    }

    Park _park;
    std::set<Int> _ids, _things;
};

// Stricter than being goods: the inner field must be empty, the kind must be in the catalog, and
// "pickling_veg" is left out by name.
bool may_lie_in_warehouse(const Value& item) {
    const ItemDefinition& thing = ItemCatalog::get_definition(item["kind"]);
    return item["inner"] == "" && thing.exists() && thing.is_goods() && thing.kind != "pickling_veg";
}

}  // namespace

// Goes from the outside in, as later steps rely on earlier ones: the park's own fields, the
// factories, then the parcels. Returns the first error, or "". An unknown factory gets a kind that
// doesn't exist and fails at the first rule in FACTORY.
std::string IndustrialPark::validation_error(const Value& record, Int day, const Value& items,
                                             const Value& inventories) {
    const SavedPark park{record, day, items, inventories};
    if (std::string error = first_error<SavedPark>(PARK, park); !error.empty()) return error;
    for (const auto& [id, factory] : record["factories"].dict()) {
        const SavedFactory saved{factory, kind(std::string(id.text())), day};
        if (std::string error = first_error<SavedFactory>(FACTORY, saved); !error.empty()) return error;
    }
    return Parcels(park).error();
}

// Looks from the other side: validation_error starts at the deliveries and asks for their things,
// this starts at the things and asks for their deliveries. Together they leave no thing in a
// parcel without an entry.
std::string IndustrialPark::goods_error(const Value& record, const Value& items) {
    std::set<Int> on_the_way;
    for (const Value& parcel : record["parcels"].list())
        for (const Value& delivery : parcel["deliveries"].list()) on_the_way.insert(delivery["uid"].whole());
    for (const auto& [uid, item] : items.dict()) {
        if (!item.is_dict()) return "产业园物资结构无效。";
        const Value& place = item["inventory"];
        if (place == WAREHOUSE && !may_lie_in_warehouse(item)) return "厂库包含不能调度的物品。";
        // Goes by the start of the inventory's name, so it also finds things in the inventory of a
        // parcel that is gone.
        if (place.text().starts_with("factory_parcel") && !on_the_way.contains(uid.whole()))
            return "包裹有未登记物资。";
    }
    return "";
}

// Judges one inventory, either the warehouse or that of a parcel; another id finds no parcel and
// is refused.
std::string IndustrialPark::inventory_error(const std::string& id, const Value& inventory,
                                            const Value& record) {
    if (inventory["owner"] != 0) return "厂库和包裹归属无效。";
    if (id == WAREHOUSE) {
        // Follows from the level, with 1 if none is saved, so a size that was changed by itself is
        // noticed.
        const Cell size = warehouse_size(record.get("level", 1));
        return inventory["kind"] == WAREHOUSE && inventory["size"] == size ? "" : "厂库容量无效。";
    }
    const auto& parcels = record["parcels"].list();
    // The counterpart to the rule in PARCEL that asks for the inventory: here the inventory asks
    // for its parcel.
    if (std::ranges::none_of(parcels, [&](const Value& parcel) { return parcel["inventory"] == id; }))
        return "工厂库存缺少对应记录。";
    const bool is_parcel = inventory["kind"] == "factory_parcel" && inventory["size"] == FactoryParcels::SIZE;
    return is_parcel ? "" : "工厂包裹尺寸无效。";
}
