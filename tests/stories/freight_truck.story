# One swipe upwards, and nothing is in the way. Then meat is bought, brought home and put away.
shop merchant
set day 3
set cash 30000
add fuel 4
tap Telephone
tap PhoneShop
tap "载具"
find BuyVehicle_freight_truck
tap BuyVehicle_freight_truck
tap PhoneBack
tap PhoneFreight
tap FreightOpenMap
tap MapLocate
tap MapLocateTarget_supply_slaughter
tap Travel_supply_slaughter
see "这趟会用完家里的燃料，打电话订购，次日送到。"
back
add fuel 4 vehicle_freight_truck
tap Travel_supply_slaughter
no FreightFuelAdvice
set items.27 null
tap SupplyDepart
until "继续驾驶"
tap FreightJourneyPause
swipe 240,480 0 -60
wait 5
see "路障"
shot truck_on_the_way
wait 14.2
see "耐久 100 / 100"
until SupplierMarket 3
see "采购 · 屠宰大宗"
state inventories.shop.freight.condition == 100
tap SupplyGoods
see "确认采购1件 · 支付63"
tap SupplyGoods
tap SupplyGoods
tap SupplyGoods
tap SupplyGoods
see "确认采购5件 · 支付315"
shot truck_planned
drag SupplyGoods FreightCargoGrid[3,2]
tap SupplyBuy
see "本批货物已付款并装车。"
state cash == 5685
drag FreightCargoGrid[3,2] FreightCargoGrid[6,4]
shot truck_bought
tap SupplyReturn
until "采购结束，已支付315，货物保留在货箱。"
shot truck_home

# He forgets that he has to choose the truck. As long as it can't go, what lies in it has to be carried out.
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap Travel_freight_1
see "旧大货车里还有货：打电话，点「货车卸货」，搬进店里。"
shot truck_without_fuel
back
back
add fuel 4
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap Travel_freight_1
see "改用旧大货车出行，参考收入525。"
shot truck_forgotten
back
back
set items.33 null
tap Telephone
tap PhoneUnload
see "货箱物资 5件"
shot truck_cargo
tap UnloadTruck
see "货箱已卸空。"
shot truck_unloaded
tap UnloadBack
tap FreightCargo
tap FreightHomeGrid[0,0]
see " · 按住，拖进货箱"
shot truck_loading
tap PhoneBack
tap FreightUpgrade
shot truck_models

# Fuel takes longer while the road is blocked.
set day 8
set inventories.shop.world_events.events.0.kind "blockade"
tap PhoneBack
tap FreightOpenMap
tap MapLocate
tap MapLocateTarget_supply_slaughter
tap Travel_supply_slaughter
see "打电话订购，后天送到。"

# A larger body has its own name wherever he reads of the truck.
back
back
set cash 20000
tap Telephone
tap PhoneFreight
tap FreightUpgrade
tap TruckModel_box
see "当前：厢式货车"
add fuel 4 vehicle_freight_truck
tap PhoneBack
tap FreightOpenMap
tap MapLocate
tap MapLocateTarget_merchant_fuel
tap Travel_merchant_fuel
tap TripVehicleChoice
tap "厢式货车"
back
tap MapLocate
tap MapLocateTarget_market
tap Travel_market
tap DepartSelected
see "厢式货车没有足够的往返燃料。"
see "厢式货车里有4份燃料"
shot truck_renamed
