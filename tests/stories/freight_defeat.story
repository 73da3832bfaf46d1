# The same way, and he falls.
shop transport_owner
set inventories.shop.freight.call 2
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap MapLocate
tap MapLocateTarget_freight_2
tap Travel_freight_2
tap FreightDepart
until FreightForcedStop
set inventories.shop.freight.trip.battle.health 1
tap Pause
until "随机损失1件货物，剩余4件" 60
state survival.health == 30
shot defeat_home
restart
tap ContinueShop
see "随机损失1件货物，剩余4件"

# In the town he keeps what lay on his bicycle. That is empty now, and he reads where it has gone.
tap ShutterExplore
tap "不装配"
tap MapLocate
tap MapLocateTarget_homes
tap Travel_homes
tap DepartSelected
until RouteBackpack 20
set exploration.battle ["homes", 5, 12]
until "战前准备"
set exploration.battle.health 1
tap StartFight
until HomecomingPlaque 60
see "车上的货已卸进店里。"
shot defeat_with_a_bicycle
