# A tricycle takes the fuel for the way out and home when it sets out, so going on next door and home costs none.
shop merchant
set cash 1600
set day 30
set inventories.shop.business_goal {"license_day": 30}
set inventories.shop.vehicles {"owned": {"tricycle": 30}, "selected": "tricycle"}
add fuel 3 shop
until ShutterExplore
tap ShutterExplore
tap "不装配"
tap MapLocate
tap "五金材料站"
wait 0.5
tap Travel_merchant_hardware
see "燃料1"
see "货运三轮车"
shot tricycle_way
tap DepartMerchant
tap SkipJourney
until MerchantShelf
drag MerchantShelf[0,0] MerchantStorage[0,0]
tap StoreIntoVehicle
see "待购货物已退回店铺，没有扣款。"
see "我的货运三轮车货箱 · 4×4"
drag MerchantShelf[0,0] MerchantStorage[3,3]
see "待购1件 · 支付4"
tap BuyFromMerchant
see "购买完成"
shot tricycle_store
tap LeaveMerchant
tap MapPrepareLoadout
tap PrepareSupplies
see "三轮车货箱"
see "空位 20/20"
tap SuppliesVehicleTab
no "三轮车货箱"
see "空位 15/16"
shot tricycle_packing
back
back
tap MapLocate
tap "燃油补给站"
wait 0.5
tap Travel_merchant_fuel
see "燃料0"
see "本次行装：背包 · 货运三轮车"
tap DepartMerchant
tap SkipJourney
until MerchantShelf
see "我的货运三轮车货箱"
back
no MerchantShelf
back
see "从燃油补给站回家"
back
# The plain shop has a button for what lies in the vehicle, not a telephone.
plain
until "当前位置：燃油补给站"
tap CloseExplorationMap
tap GoHomeFromMerchant
until SkipJourney
tap SkipJourney
until "货运三轮车里还有货：点「货运三轮车货箱」取出。"
tap "货运三轮车货箱"
wait 0.5
shot tricycle_home
