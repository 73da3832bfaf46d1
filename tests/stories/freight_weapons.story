# Who had to fight on the way holds the weapon that he meant to sell. And no insurance counts on that road.
shop transport_owner
set inventories.shop.freight.call 2
set inventories.shop.freight.demands.1.categories ["weapon", "food"]
add knife 1 bag
add biscuit 1 bag
until ShutterExplore
tap ShutterExplore
tap "不装配"
tap Travel_market
tap LocationInsurance
tap DepartSelected
until RouteWorldMap
tap RouteWorldMap
tap MapLocate
tap MapLocateTarget_freight_2
tap Travel_freight_2
see "装备保险只赔探索地点的战败，这条路上不赔。"
shot weapons_insured
tap FreightDepart
until FreightForcedStop
set inventories.shop.freight.trip.battle.enemies.0.health 1
set inventories.shop.freight.trip.battle.enemies.1.health 1
set inventories.shop.freight.trip.battle.enemies.2.health 1
tap Pause
until FreightMarket 60
see "手里的武器这里也收：回到地图，在「状态」里取下就能卖。"
shot weapons_held
tap FreightMarketMap
tap OutingStatus
tap HomeSlot_0
tap "卸下"
back
tap OpenMarket
see "背包 · 可卖2件"
no "手里的武器这里也收"
