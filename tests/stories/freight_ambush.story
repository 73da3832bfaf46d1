# The worst of all ways: somebody waits beside it. He wins, reads what that has cost him, and sells.
shop transport_owner
set inventories.shop.freight.call 2
add knife 1 bag
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap MapLocate
shot ambush_locator
tap MapLocateTarget_freight_2
tap Travel_freight_2
see "携带货物参考收入540"
shot ambush_camp
tap FreightDepart
until FreightForcedStop
see "路上遭遇僵尸，击退后继续送货！"
see "继续"
shot ambush_ambush
set inventories.shop.freight.trip.battle.enemies.0.health 1
set inventories.shop.freight.trip.battle.enemies.1.health 1
set inventories.shop.freight.trip.battle.enemies.2.health 1
set items.44.state {"durability": 1, "wear_hits": 99}
tap Pause
wait 2
shot ambush_fight
until FreightMarket 60
see "匕首用坏了。"
shot ambush_market
tap FreightMarketGoods[0,0]
tap FreightMarketGoods[1,0]
tap FreightMarketGoods[2,0]
tap FreightMarketGoods[3,0]
tap FreightMarketGoods[0,1]
see "核对出售 · 540"
tap FreightMarketConfirm
see "收入540现金"
shot ambush_question
tap "确认出售"
state cash == 1740

# Where he can mend it he reads it again.
back
tap CloseExplorationMap
until "送货结束，收入540，剩余货物原样带回。匕首用坏了。" 20
