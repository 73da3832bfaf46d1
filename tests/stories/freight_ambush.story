# The worst of all ways: somebody waits beside it. He wins, and sells.
shop transport_owner
set inventories.shop.freight.call 2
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
tap Pause
wait 2
shot ambush_fight
until FreightMarket 60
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
