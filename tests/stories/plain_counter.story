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

# What he doesn't want stays where it is, and the player reads why. Bought goods may go into a box.
find Next
tap Next
find Mode_buy
tap Mode_buy
see "收购顾客货物 ✓"
find Into_container_1
shot plain_purchase

# What a customer has come for is named.
set customers.1.request {"type": "custom", "kind": "baked_potato", "remaining": 2, "premium": 50}
find WishesText
see "特别想要：烤土豆 2"
