# A bicycle shortens the way. With it he goes as he has packed, also after a restart.
shop merchant
set cash 3000
tap Telephone
tap PhoneShop
tap "载具"
tap BuyVehicle_bicycle
see "旧自行车已买下"
tap PopupClose
add bag
tap ShutterExplore
tap PrepareOuting
see "背包 #2"
tap LocationBagChoice
tap "背包 #26"
tap DepartureVehicleChoice
tap "旧自行车"
tap PrepareSupplies
drag SuppliesSourceGrid[6,1] SuppliesStorageGrid[0,0]
tap SuppliesVehicleTab
see "空位 8/8"
drag SuppliesSourceGrid[7,1] SuppliesStorageGrid[1,0]
see "空位 6/8"
shot packing_bicycle
tap FinishSupplies
tap ConfirmLocationLoadout
state inventories.shop.vehicles.selected == "bicycle"
state items.8.inventory == "container_26"
state items.9.inventory == "vehicle_bicycle"
restart
tap ContinueShop
tap ShutterExplore
tap "不装配"
tap MapLocate
tap MapLocateTarget_apartments
tap Travel_apartments
see "从家出发 · 35分钟 · 体力11"
tap LocationClose
tap CloseExplorationMap

# A truck without fuel stays at home.
set day 60
set inventories.shop.business_goal {"license_day": 60, "owned_day": 60, "expanded_day": 60}
set inventories.shop.vehicles {"owned": {"bicycle": 1, "truck": 60}, "selected": "truck"}
tap ShutterExplore
tap "不装配"
see "小货车没有足够的往返燃料。"
see "至少需要2份，当前可用0份。"
shot packing_no_fuel
tap "返回准备"
tap MapLocate
tap MapLocateTarget_apartments
tap Travel_apartments
see "体力5 · 燃料4"
tap DepartSelected
see "当前可用0份。"
tap "改为步行"
see "从家出发 · 50分钟 · 体力17"
tap LocationInsurance
tap DepartSelected
wait 8
state exploration.status != "home"
state exploration.bag == 26
state exploration.insurance.premium > 0
