# Ahe and Lin Lan have both booked for today. The second one comes an hour and a half after the first, so the shop has to
# open earlier for them, and late in the evening only one of them can still be served.
shop merchant
add soap 4
set day 7
set inventories.shop.small_orders.active [{"booking": true, "contact": "ahe", "customer": "7_0", "due": 10, "focus": "", "given": 0, "id": "small_7_ahe", "issued": 7, "kind": "soap", "lines": [{"category": "household", "durability": 0, "given": 0, "kind": "soap", "mode": "count", "needed": 6}], "needed": 6, "paid": 0, "reward": "", "reward_count": 0, "tier": "small"}, {"booking": true, "contact": "linlan", "customer": "7_1", "due": 10, "focus": "", "given": 0, "id": "small_7_linlan", "issued": 7, "kind": "water", "lines": [{"durability": 0, "given": 0, "kind": "water", "needed": 6000}], "needed": 6000, "paid": 0, "reward": "", "reward_count": 0, "tier": "small"}]
set day 10
set weekly.bills []
tap ShutterExplore
see "今天来取约好的货，20:30前要回来开店。"
shot two_bookings
back
set minute 1230
tap ShutterExplore
see "已经来不及都接待，先开店吧。"

# By telephone he searches for camps without that page, and reads it there.
back
set minute 1200
set inventories.shop.vehicles {"owned": {"bicycle": 1}, "selected": "bicycle", "radio_day": 1}
tap Telephone
tap PhoneFreight
see "之后就来不及都接待了。"

# So does the plain shop when he searches at its door.
plain
tap Forage
see "之后就来不及都接待了。"
tap "先不去"
state minute == 1200
