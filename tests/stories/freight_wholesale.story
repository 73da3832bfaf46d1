# With the large truck to the slaughterhouse, hands off the road.
shop merchant
set day 3
set cash 30000
add fuel 4
tap Telephone
tap PhoneShop
tap "载具"
find BuyVehicle_freight_truck
shot wholesale_vehicles
tap BuyVehicle_freight_truck
state cash == 6000
tap PhoneBack
tap PhoneFreight
see "固定批发采购点"
tap FreightOpenMap
tap MapLocate
see "屠宰大宗"
shot wholesale_locator
tap MapLocateTarget_supply_slaughter
wait 0.5
shot wholesale_map
tap Travel_supply_slaughter
no "屠宰场"
see "前往15分钟 · 回家15分钟 · 补足燃料4份"
shot wholesale_supplier
tap SupplyDepart
until "继续驾驶"
see "耐久 100 / 100 · 20.0秒"
shot wholesale_waiting
tap FreightJourneyPause
wait 2.7
see "耐久 100 / 100"
wait 0.4
see "耐久 90 / 100"
shot wholesale_first_hit

# Closed in the middle of it, the drive waits as it was.
state inventories.shop.freight.trip.drive.wave == 3
restart
tap ContinueShop
until "继续驾驶"
state inventories.shop.freight.trip.drive.wave == 3
state inventories.shop.freight.trip.drive.paused == true
see "耐久 90 / 100"

# Once the drive is saved again, it no longer says that it isn't.
disk full
tap FreightJourneyPause
wait 0.5
see "进度尚未保存"
disk free
tap FreightJourneyPause
wait 0.5
no "进度尚未保存"
until "货车耐久耗尽，已被迫停车。下车清理围堵！" 20
shot wholesale_broken_down
