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
