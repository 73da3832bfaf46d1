# The phone tells who likes the shop, what they have ordered and what the town thinks of it.
shop merchant
tap Telephone
tap PhoneRelations
see "已结识 4 位"
see "行商 · 陈叔"
shot strangers
tap RelationshipTab_orders
see "暂时没有熟客订单"
shot no_orders
tap "‹ 返回"
no "熟客与订单"
back

set day 6
set relationships.reputation 60
set relationships.contacts {"linlan":{"score":24,"supply_day":0,"gift_day":0},"doctor_shen":{"score":7,"supply_day":0,"gift_day":0}}
tap Telephone
tap PhoneRelations
see "已结识 5 位"
see "额外供货已解锁"
shot friends
tap "关系说明"
see "来往与供货"
shot how_it_works
tap "收起说明"
tap RelationshipTab_reputation
see "营地护卫队"
shot factions
tap "租约"
wait 1.5
see "没到日子，不急。"
shot lease_from_the_phone
back

# Who likes the shop orders something. It is handed over out of the store, and paid.
set day 8
tap Telephone
tap PhoneRelations
tap RelationshipTab_orders
see "老周的订单"
see "订单还缺 3 份"
shot order_without_goods
tap RelationshipDeliver
state cash == 1600
tap "‹ 返回"
back

# What he has packed goes only when there is no other.
add grain 3 bag
tap Telephone
tap PhoneRelations
tap RelationshipTab_orders
see "其中有装在背包或载具里的。"
shot order_out_of_the_bag
back
back
add grain 4
tap Telephone
tap PhoneRelations
tap RelationshipTab_orders
see "货物齐全"
no "其中有装在背包或载具里的。"
back
back
tap DeskBook
tap "关系"
see "熟客订单 · 1"
tap BookRelationshipOrders
tap RelationshipDeliver
state cash == 1612
state items.26.inventory == "container_2"
hear transaction_coin
see "已交付并领取报酬。"
shot order_delivered
tap RelationshipBack
see "熟客订单 · 0"
