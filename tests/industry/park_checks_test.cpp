// A park in a save: what is under way belongs to one parcel, and what was paid for it is somewhere.
#include "day/damage.h"
#include "park_owner.h"

// Builds one sound world with two parcels under way, an order of feed and a dispatched bar of
// soap, then damages it one value at a time. Each damage must be met by its own message from
// SnapshotChecks, so a row fails if another check answers first.
TEST_F(ParkOwner, LosesNothingOnTheWay) {
    buy_park(1000);
    do_it("order_basket", IndustrialPark::basket_preview(state, Dict{{"feed", 5}}));
    do_it("dispatch", Dict{{"moves", List{Dict{{"uid", put("soap", WAREHOUSE)}}}}});
    const Value sound = shop.cycle.snapshot().world();
    // The soap is put in after the order is placed, so it holds the newest uid, next_uid - 1.
    // Parcel 0 is the order and parcel 1 the dispatch.
    const std::string park = "inventories/shop/industry/", order = park + "parcels/0/",
                      first = order + "deliveries/0/", exchange = park + "parcels/1/",
                      parcel = "items/" + std::to_string(state.next_uid - 1);
    // A row gives a path from the root of the world, the value written there and the message
    // expected. Many values miss by little: a target of 11 is one more than the single cannery
    // machine can make.
    const struct {
        std::string place;
        Value value;
        const char* error;
    } CASES[] = {
        {park + "last_settled", 5, "工厂生产日期或厂区无效。"},
        {park + "level", 2, "厂库容量无效。"},
        {park + "factories/cannery/equipment", 13, "工厂设备数量无效。"},
        {park + "factories/cannery/target", 11, "工厂设备状态无效。"},
        {park + "factories/cannery/last_day", 1, "工厂产量或结算日无效。"},
        {park + "parcels", 3, "工厂包裹记录无效。"},
        {order + "due", 3, "工厂运输状态无效。"},
        {exchange + "id", 1, "工厂运输状态无效。"},
        {exchange + "cancelled", true, "包裹取消状态无效。"},
        {exchange + "paid_total", 5, "包裹缺少支付版本。"},
        {exchange + "kind", "return", "退回包裹缺少取消回执。"},
        {order + "delivered_paid", 6, "订单实付金额不守恒。"},
        {first + "uid", state.next_uid - 2, "包裹物资不守恒。"},
        {first + "inventory", "container_x", "包裹目标库存无效。"},
        {first + "not_before", 1, "包裹送达日期无效。"},
        {first + "refund", 5, "退款与实际付款不一致。"},
        {first + "receipt/quantity", 2, "退款与实际付款不一致。"},
        {first + "receipt/kind", "corn", "支付物资回执无效。"},
        {exchange + "deliveries/0/origin_cell", Cell(24, 0), "包裹原路回执无效。"},
        {exchange + "deliveries/0/refund", 5, "包裹退款金额无效。"},
        {parcel + "/inventory", "factory_parcel_1", "包裹物资不守恒。"},
    };
    // Without this, a fault in the setup could pass for the damage in the rows below.
    EXPECT_EQ(SnapshotChecks::validation_error(sound), "");
    for (const auto& [place, value, error] : CASES) {
        // A fresh copy for each row keeps one damage from hiding the next.
        Value damaged = sound;
        change(damaged, place, value);
        EXPECT_EQ(SnapshotChecks::validation_error(damaged), error) << place;
    }
    Value stray = sound;
    Dict soap = state.item(state.next_uid - 1);
    // The copy's uid agrees with the key it is stored under, so what remains wrong is that no
    // delivery lists it.
    soap.set("uid", state.next_uid);
    stray.edit("items")[state.next_uid] = soap;
    EXPECT_EQ(SnapshotChecks::validation_error(stray), "包裹有未登记物资。");
}
