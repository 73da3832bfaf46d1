# What keeps him from a way says what helps: fuel that lies in the truck, a full disk, the wrong vehicle.
shop transport_owner
set inventories.shop.vehicles {"owned": {"bicycle": 1, "freight_truck": 1}, "selected": "freight_truck"}
set inventories.shop.freight.call 0
add fuel 5 vehicle_freight_truck
add biscuit 3 vehicle_freight_truck
set items.39.state {"locked": true}
set items.40.state {"locked": true}
set items.41.state {"locked": true}
tap Telephone
tap PhoneFreight
tap FreightOpenMap
until Travel_freight_1
tap Travel_freight_1
see "家里有12份燃料留用着：点开它，选「取消留用」。"
shot refusals_kept
back
add bag
tap Travel_market
see "行装：背包 #2"
see "燃料不足，请补充或改为步行。"
see "家里有12份燃料留用着：点开它，选「取消留用」。"
back
back
set items.39 null
set items.40 null
set items.41 null
tap Telephone
tap PhoneFreight
tap FreightOpenMap
until Travel_freight_1
tap Travel_freight_1
see "往返燃料不足，需要2份。"
see "旧大货车里有5份燃料：打电话，点「货车卸货」，搬进店里。"
shot refusals_fuel
back
tap Travel_market
see "燃料不足，请补充或改为步行。"
see "旧大货车里有5份燃料"
shot refusals_search
tap DepartSelected
see "旧大货车里有5份燃料：打电话，点「货车卸货」，搬进店里。"
tap "返回准备"
back
back
tap Telephone
tap PhoneUnload
tap UnloadTruck
until "货箱已卸空。"
tap UnloadBack
tap FreightOpenMap
tap MapLocate
tap MapFreightRadio
no "今天不能再开店"
back
set minute 1290
tap MapLocate
tap MapFreightRadio
see "搜完天色已晚，今天不能再开店。"
set minute 450
disk full
tap FreightRadio
see "存储空间不足，进度尚未保存。"
shot refusals_radio
disk free
tap FreightRadio
no "存储空间不足"
back

# Late in the evening he'd be home in time, but without an hour for the camp, and reads where that hour goes.
set minute 1260
tap Travel_freight_1
see "今天来不及完成往返，明天再出发。"
see "卖货另留60分钟"
shot refusals_late
back
set minute 450

# By truck to a camp, where it is broken: on the way to the next one he'd have to fight.
add biscuit 3 vehicle_freight_truck
tap Travel_freight_1
tap FreightDepart
until FreightMarket
tap FreightMarketMap
set inventories.shop.freight.condition 0
tap MapLocate
tap MapLocateTarget_freight_2
tap Travel_freight_2
see "货车耐久已耗尽，遇袭只能下车战斗。"
shot refusals_broken
back
tap CloseExplorationMap
until "送货结束"

# Wholesalers deal with whoever comes by truck.
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap Travel_freight_1
tap TripVehicleChoice
tap "旧自行车"
tap FreightDepart
until FreightMarket
tap FreightMarketMap
tap MapLocate
tap MapLocateTarget_supply_orchard
tap Travel_supply_orchard
see "采购需要大货车，请先回家换车。"
shot refusals_bicycle
