# Somebody who has never fished buys a rod and bait, and is led to choose the rod and to load the bait.
shop merchant
tap ShutterExplore
tap "不装配"
tap MapLocate
tap MapLocateTarget_merchant_fisher
wait 0.5
tap Travel_merchant_fisher
wait 0.5
tap DepartMerchant
until SkipJourney
tap SkipJourney
until MerchantShelf
wait 1
tap MerchantShelf[0,0]
tap "放入下方"
tap MerchantShelf[4,0]
tap More
tap "放入下方"
tap BuyFromMerchant
until "现金 1514"
tap LeaveMerchant
wait 0.5
tap Travel_fishing_station
until DepartFishingStation
tap DepartFishingStation
see "还没有装备随身鱼竿，是否继续前往？"
tap "选择鱼竿"
see "仅使用本次背包和载具里的鱼竿。"
back
tap DepartFishingStation
tap "继续前往"
until SkipJourney
tap SkipJourney
until StationStartFishing
wait 1
tap StationStartFishing
see "鱼竿 · 未装备"
tap RodManagerUnequip
no "已卸下鱼竿。"
shot first_rod
tap "装备"
see "鱼竿已装备。"
back
no "还没有装备随身鱼竿"
tap StationStartFishing
until FishingBackpack
wait 1
see "鱼饵还没装上竿"
tap FishingBackpack
tap FishingExitEntry
tap StationBackpack
tap CombatBackpackGrid[0,0]
shot first_rod_in_bag
tap "鱼饵与配件"
tap Bait_fishing_bait
see "稀有鱼遇见率 5.0% · 蚯蚓饵"
back
shot first_rod_bait
