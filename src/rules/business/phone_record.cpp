// What a sound record of phone orders looks like. What was paid is worked out again.
#include <set>

#include "base/text.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"

namespace {

bool is_one_of_factors(const Value& factor) {
    constexpr double FACTORS[] = {0.85, 1, 1.25, 1.4, 1.6};  // of the town's events
    return (factor.is_real() || factor.is_whole()) &&
           std::ranges::find(FACTORS, factor.number()) != std::end(FACTORS);
}

std::string price_error(const Value& order, const PhoneGoods& goods, Int version) {
    const Value& discount = order.has("discount") ? order["discount"] : Value(1);
    const double rate = discount.number();
    if ((rate != 1 && rate != 0.9) || (goods.equipment && rate != 1)) return "电话订单优惠无效。";
    if (version == 0 || (version == 1 && goods.vessel)) return "电话订单价格版本无效。";

    double factor = 1;
    Int delay = 0;
    if (version >= 3) {
        if (!is_one_of_factors(order["event_factor"]) || !order["delivery_delay"].is_whole(0, 1))
            return "电话订单事件报价无效。";
        factor = order["event_factor"].number();
        delay = order["delivery_delay"].whole();
        if (factor != 1 && (goods.equipment || goods.vessel)) return "设备或空瓶报价无效。";
    }
    const Int ordered = order["ordered_day"].whole();
    if (order["paid"] != PhoneGoods::charge(goods.price(ordered, version), factor, rate))
        return "电话订单价格无效。";
    return order["due_day"] == ordered + 1 + delay ? "" : "电话送货日期无效。";
}

std::string order_error(const Value& order, Int day) {
    const PhoneGoods& goods = PhoneGoods::find(order["kind"]);
    if (!goods.exists()) return "电话订购设备无效。";
    if (!order["ordered_day"].is_whole(goods.day, day)) return "电话订购日期无效。";
    const Value version = order.has("price_version") ? order["price_version"] : Value(1);
    const bool known = version.is_whole(1, PhoneGoods::PRICE_VERSION);
    if (std::string error = price_error(order, goods, known ? version.whole() : 0); !error.empty())
        return error;
    if (order["status"] == "pending") return "";
    if (order["status"] != "delivered") return "电话送货状态无效。";
    return order["due_day"].whole() <= day ? "" : "电话设备尚未到货。";
}

}  // namespace

std::string PhoneOrders::validation_error(const Value& record, Int day) {
    if (!record.is_dict()) return "电话订单记录无效。";
    if (!record["next_id"].is_whole(1, INT64_MAX) || !record["revision"].is_whole(0, INT64_MAX))
        return "电话订单编号无效。";
    const Value& orders = record["orders"];
    if (!orders.is_list()) return "电话配送容量无效。";
    std::set<Int> seen;
    for (const Value& order : orders.list()) {
        if (!order["id"].is_whole(1, record["next_id"].whole() - 1) ||
            !seen.insert(order["id"].whole()).second)
            return "电话订单编号重复或无效。";
        if (std::string error = order_error(order, day); !error.empty()) return error;
    }
    if (units_waiting(orders, false) > CAPACITY) return "电话配送容量无效。";
    return units_waiting(orders, true) > FUEL_CAPACITY
               ? format_text("燃料待送和未收合计最多%d份。", FUEL_CAPACITY)
               : "";
}
