# In the middle of an outing to a store, from there on to another place, and home from a store: the outing is
# over, what he found is at home, and the door leads out again.
shop merchant
set cash 500
set exploration.location "homes"
tap SearchPoint_homes_0_courtyard_1
tap "搜索"
until FoundItemsGrid
tap TakeAllFinds
tap CloseSearchLoot
tap RouteWorldMap
tap MapLocate
tap "燃油补给站"
wait 0.5
tap Travel_merchant_fuel
shot between_way
tap DepartMerchant
until SkipJourney
tap SkipJourney
until MerchantShelf
tap MerchantShelf[0,0]
tap "放入下方"
tap BuyFromMerchant
tap LeaveMerchant

# On the way he dresses a wound. The bag that he packs anew is the only thing he has, and shown once.
set survival.injured true
add bandage 1 bag
tap OutingStatus
tap DressWound
see "身体状况良好"
shot between_dressed
back
tap MapPrepareLoadout
tap PrepareSupplies
see SuppliesStorageGrid
no SuppliesSourceGrid
shot between_bag
back
back

tap MapLocate
tap "旧菜市场"
wait 0.5
tap Travel_market
see "从燃油补给站出发 · 20分钟 · 体力7"
shot between_on
tap DepartSelected
until SkipJourney
tap SkipJourney
until "旧菜市场"
shot between_market
tap RouteWorldMap
tap MapLocate
tap "燃油补给站"
wait 0.5
tap Travel_merchant_fuel
tap DepartMerchant
until SkipJourney
tap SkipJourney
until MerchantShelf
tap LeaveMerchant
tap CloseExplorationMap
tap GoHomeFromMerchant
see "是否将本次带回的物品快速放入仓库？"
tap "是"
until SkipJourney
tap SkipJourney
until ShutterExplore
shot between_home
state exploration.status == "home"
tap ShutterExplore
tap "不装配"
see "门口"
shot between_door
