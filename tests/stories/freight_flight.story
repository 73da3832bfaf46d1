# The same way, and he runs before it begins. He gets away once the fight goes on, and brings everything home.
shop transport_owner
set inventories.shop.freight.call 2
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap MapLocate
tap MapLocateTarget_freight_2
tap Travel_freight_2
see "尚未装备武器，遇敌将空手战斗。"
tap FreightDepart
until FreightForcedStop
tap Retreat
tap "确认撤退"
see "战斗暂停中，点「继续」才会撤退。"
shot flight
tap Pause
until "已撤退回家，本次交货中止，携带货物保留。" 90
see "旧自行车里还有货"
state survival.health == 100
