# A new carrier hears a camp call, and his bicycle comes loaded.
shop transport_owner
tap Telephone
tap PhoneFreight
see "食物 9/9份 · 饮用水 13/13份"
shot first_delivery_radio
tap FreightOpenMap
until Travel_freight_1
shot first_delivery_map
tap Travel_freight_1
see "9/9份"
see "13/13份"
see "前往10分钟 · 回家10分钟 · 补足燃料0份"
see "背包"
see "携带货物参考收入244"
shot first_delivery_camp

# What he packs lies in the basket at once.
tap FreightPack
see "可配货22件 · 已装5件 · 参考收入244"
tap FreightHomeGrid[0,0]
see "谷物口粮 ×1 · 对方每份出188"
shot first_delivery_packing
drag FreightHomeGrid[0,0] FreightCargoGrid[3,1]
see "可配货21件 · 已装6件"
tap FreightHomeGrid[6,0]  # what he didn't touch is where he saw it
see "食用水 ×1"
drag FreightCargoGrid[3,1] FreightHomeGrid[0,0]
see "可配货22件 · 已装5件"
tap FreightPackingDone
tap FreightDepart
until FreightMarket
state minute == 430
see "载具 · 可卖3件"
tap FreightMarketGoods[2,0]
see "对方不收这件物品"
tap FreightMarketGoods[0,0]
see "压缩饼干 · 83/份"
drag FreightMarketGoods[1,0] FreightMarketQuote
see "没有放下，物品仍在原位。"
tap FreightMarketGoods[1,0]
drag FreightMarketGoods[0,1] FreightMarketCart[3,1]
see "出售并收款 · 244"
shot first_delivery_market
tap FreightMarketConfirm
state cash == 1444
see "已售 · 收入244"

# The map, and back to the camp.
tap FreightMarketMap
see "当前位置：求购营地"
shot first_delivery_at_the_camp
restart
tap ContinueShop
until OpenMarket
tap OpenMarket
tap FreightMarketHome
until "送货结束，收入244，剩余货物原样带回。"
state minute == 440
shot first_delivery_home

# The bag that he chooses for the next delivery is still the one after a restart, and so is how he goes.
add bag
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap Travel_freight_1
tap TripBagChoice
tap "背包 #44"
tap TripVehicleChoice
tap "步行"
restart
tap ContinueShop
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap Travel_freight_1
see "背包 #44"
see "步行"

# What a camp has left may be too little for more of the same.
set inventories.shop.freight.demands.0.budget_spent 5900
add biscuit 2 vehicle_bicycle
tap TripVehicleChoice
tap "旧自行车"
tap FreightDepart
until FreightMarket
tap FreightMarketGoods[0,0]
tap FreightMarketConfirm
see "剩下的预算买不起你带来的货，更便宜的还收。"
shot first_delivery_small_budget
