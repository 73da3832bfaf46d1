# What lies in the vehicle can be eaten there, but a weapon has to be in the bag first.
shop merchant
set inventories.shop.vehicles {"owned": {"bicycle": 1}, "selected": "bicycle"}
add biscuit 1 vehicle_bicycle
add pistol 1 vehicle_bicycle
tap ShutterExplore
tap "不装配"
tap OutingStatus
see "背包、旧自行车货箱"
hold "检索范围 · 本次背包与载具" 0.9
see "仅查看本次背包、载具与已穿戴装备。"
tap HomeSlot_0
see "耐久 100 · 旧自行车货箱"
shot field_status
back
tap MapLocate
tap MapLocateTarget_apartments
tap Travel_apartments
tap DepartSelected
until SkipJourney
tap SkipJourney
until RouteBackpack
tap RouteBackpack
tap RoutePackVehicle
tap RouteCargoGrid[0,0]
tap "食用 · 今日剩余3份"
state survival.meals_eaten == 1
shot field_cargo
tap RouteCargoGrid[1,0]
see "旋转物品"
no "装备 / 切换"
no "使用维修包"
tap "旋转物品"
state items.27.rotated == true

# Back from a fight, he puts scrap into the vehicle that was unloaded already. It is unloaded again, and told with the rest.
add scrap 3 bag
set inventories.shop.opening.id "scavenger"
set exploration.battle ["apartments", 1, 8]
until SlipAway
tap SlipAway
until TransferToCargo
tap TransferToCargo
tap ResultHome
until "已入库4件"
see "载具已卸空。"
shot field_cargo_home
state items.28.inventory == "container_1"
