# Whoever can't carry goods about sells them from a list. A bargain is tried once, and what came of it stays.
plain
see "第 1 天 · 清晨 · 现金 150"
shot plain_morning
tap OpenShop
see "幸存者 · 阿禾  ·  1 / 2"
find Goods_9
tap Goods_9
find GenerousPrice
tap GenerousPrice
find PriceText
see "预计收入：113"
see "关系与信誉各＋1。"
shot plain_sale
find Confirm
tap Confirm
see "今天再让利，关系与信誉不再增加。"
find Reputation
see "熟客关系 3 · 店铺信誉 52"
tap Reputation
see "声望与阵营"
see "个人关系"
shot plain_reputation
tap "熟客订单与交付"
see "熟客与订单"
shot plain_regulars
tap "返回店铺"

find Goods_17
tap Goods_17
find TermsText
see "争取后总价 138 · 预计接受 70%"
disk full
find Bargain
tap Bargain
find SaveLine
see "议价未生效："
disk free
find Bargain
tap Bargain
restart
tap ShowCounter
find TermsText
see "顾客未接受，机会已用完"
no Bargain

# What lies on the counter and is then fed to the rats lies there no longer.
find Next
tap Next
add egg
find Goods_15
find Goods_27
tap Goods_27
find ShowThings
tap ShowThings
find ShopGrid[3,2]
tap ShopGrid[3,2]
find Fill_feeder_2
tap Fill_feeder_2
find ShowCounter
tap ShowCounter
see "柜台还是空的。"

# What he doesn't want stays where it is, and the player reads why. Bought goods may go into a box.
find Mode_buy
tap Mode_buy
see "收购顾客货物 ✓"
find Into_container_1
shot plain_purchase

# What a customer has come for is named.
set customers.1.request {"type": "custom", "kind": "baked_potato", "remaining": 2, "premium": 50}
find WishesText
see "特别想要：烤土豆 2"

# Who comes for what he booked only buys, and isn't sent away unasked.
set day 7
set inventories.shop.small_orders.active [{"booking": true, "contact": "ahe", "customer": "7_0", "due": 10, "focus": "", "given": 0, "id": "small_7_ahe", "issued": 7, "kind": "soap", "lines": [{"category": "household", "durability": 0, "given": 0, "kind": "soap", "mode": "count", "needed": 6}], "needed": 6, "paid": 0, "reward": "", "reward_count": 0, "tier": "small"}]
set day 10
set weekly.bills []
add soap 4
state trade_mode == "buy"
find OpenShop
tap OpenShop
find Wishes
see "出售给顾客 ✓"
no Mode_buy
no "拖"
shot plain_booking
find Next
tap Next
see "阿禾（生活用品类6份）还等着约好的货。"
shot plain_booking_waits
tap "继续接待"
state customer_index == 0
set items.28.state.locked true
see "留用和招牌上的货不计入，取回才能卖。"
tap Next
tap "仍请下一位"
state customer_index == 1
