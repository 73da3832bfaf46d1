# Ahe has booked household goods for today, and they are there. The lever speaks of him before it closes the
# shop, which doesn't open again today.
shop merchant
add soap 4
add towel 2
set day 7
set inventories.shop.small_orders.active [{"booking": true, "contact": "ahe", "customer": "7_0", "due": 10, "focus": "", "given": 0, "id": "small_7_ahe", "issued": 7, "kind": "soap", "lines": [{"category": "household", "durability": 0, "given": 0, "kind": "soap", "mode": "count", "needed": 6}], "needed": 6, "paid": 0, "reward": "", "reward_count": 0, "tier": "small"}]
set day 10
set weekly.bills []

# Whoever goes out for the day reads of him at the door, also when he has kept the goods for him.
set items.26.state.locked true
set items.27.state.locked true
set items.28.state.locked true
tap ShutterExplore
see "阿禾（生活用品类6份）今天来取约好的货，22:00前要回来开店。"
shot going_out
back
set items.26.state.locked false
set items.27.state.locked false
set items.28.state.locked false

# Also on the map that the telephone opens.
set inventories.shop.vehicles {"owned": {"bicycle": 1}, "selected": "bicycle", "radio_day": 1}
tap Telephone
tap PhoneFreight
tap FreightOpenMap
see "阿禾（生活用品类6份）今天来取约好的货，22:00前要回来开店。"
shot going_out_by_telephone
back
wait 1

# Also before the night, when it wasn't opened at all.
tap ShutterRest
see "阿禾（生活用品类6份）来取约好的货会白跑一趟。"
shot not_opened
tap CancelRest
set phase "open"
wait 3
tap 20,40
hold ShutterLever 0.9
see "阿禾（生活用品类6份）还等着约好的货。"
shot still_waiting
state phase == "open"
wait 2

# What he has bought meanwhile is no longer waited for, the rest is.
drag StoreInventory[7,3] TradeCounter
wait 5
tap 20,40
tap CustomerBell
see "阿禾（生活用品类2份）还等着约好的货。"
see "再按一次铃，就请下一位。"
shot bell_warns
tap 430,270
state customer_index == 0
tap 20,40

# What lies behind the sign can be taken back for him.
tap ShopSign
drag StoreInventory[8,3] Grid_promotion[0,0]
drag StoreInventory[9,3] Grid_promotion[1,0]
tap CloseWindow
tap TradeCounter
see "留用和招牌上的货不计入，取回才能卖。"
shot behind_the_sign
back
hold ShutterLever 0.9
see "阿禾（生活用品类2份）还等着约好的货。"
state phase == "open"
tap 20,40
hold ShutterLever 0.9
until ShutterRest 10
state phase == "evening"
tap DeskBook
tap BookTab2
tap BookSmallOrders
see "第10天来买 · 今天不再来了"
shot not_today
back
back
wait 1
tap ShutterRest
no "会白跑一趟"
tap "关灯休息"
until "阿禾昨天没拿齐约好的货：关系−2，信誉−1。" 20
shot left_with_a_part
