# Who has been served twice helps the shop along. A crate that has earned it holds more, and keeps what is in it.
shop merchant
add potato 4 crate
set day 21
set weekly.bills []
tap DeskBook
tap BookTab2
tap BookSmallOrders
see "暂无采购预约"
tap "合作改造"
see "完成两次对应合作，就能请对方帮忙改造。"
shot nobody_yet
tap "‹ 约好的事"
back
back

set inventories.shop.small_orders {"completed": 2, "counts": {"small": 2, "food": 2}, "rewards": {"bp_longlife_filter": 1, "filter_membrane": 2}}
tap DeskBook
tap BookTab2
tap BookSmallOrders
see "高效滤膜 × 2"
shot rewards
tap "领取奖励"
no "领取奖励"
state inventories.shop.small_orders.rewards == {}
tap "合作改造"
see "食品箱扩容 · 350元"
no "净水器扩流"
shot upgrades
tap "确认改造"
see "暂无采购预约"
state cash == 1250
hear transaction_coin
tap "合作改造"
see "这台已经改造好了。"
shot improved
tap "‹ 约好的事"
tap "无线电与商队"
shot radio
back
see "熟悉的面孔"
back
no "采购预约"
tap StoreInventory[0,0]
wait 0.5
shot larger_crate
back

# A booking can be called off, and not only by mistake.
set inventories.shop.small_orders.active [{"id": "small_20_linlan", "customer": "20_2", "contact": "linlan", "kind": "water", "needed": 6000, "given": 0, "issued": 20, "due": 23, "paid": 0, "tier": "small", "focus": "", "reward": "", "reward_count": 0, "booking": true, "lines": [{"kind": "water", "needed": 6000, "given": 0, "durability": 0}]}]
tap DeskBook
tap BookTab2
tap "采购预约 · 1"
see "现货 8.00 / 6.00升"
shot booked_water
tap "取消预约"
see "关系−2，信誉−1"
shot call_off
tap "继续备货"
tap "取消预约"
tap AbandonBooking
see "暂无采购预约"
state relationships.reputation == 49
back
back

# Who gets all that the camp has booked says where his thanks are.
add soap 3
set inventories.shop.small_orders.active [{"id": "small_20_linlan", "customer": "20_2", "contact": "linlan", "kind": "soap", "needed": 3, "given": 0, "issued": 20, "due": 25, "paid": 0, "tier": "camp", "focus": "", "reward": "filter_membrane", "reward_count": 1, "booking": true, "lines": [{"kind": "soap", "needed": 3, "given": 0, "durability": 0, "mode": "count", "category": "household"}]}]
set day 25
set weekly.bills []
set phase "open"
wait 3
tap 20,40
drag StoreInventory[7,3] TradeCounter
wait 4
see "谢礼是高效滤膜，到指南「采购预约」里领。"
shot thanks
tap 20,40
tap DeskBook
tap BookTab2
tap BookSmallOrders
tap "领取奖励"
see "奖励已放入店铺或储物箱。"
