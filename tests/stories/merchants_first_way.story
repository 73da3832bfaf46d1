# Whoever goes to a store first still has his first outing before him, and its lesson waits for that.
shop merchant guided
back
tap ShutterExplore
tap "不装配"
until "第一次探索 · 1/7" 2
tap MapLocate
tap MapLocateTarget_merchant_hardware
wait 0.5
tap Travel_merchant_hardware
wait 0.5
no "背包 #"
shot first_way
tap DepartMerchant
until SkipJourney
tap SkipJourney
until MerchantShelf
wait 1
shot first_store
tap LeaveMerchant
wait 1
shot first_store_map
tap CloseExplorationMap
tap GoHomeFromMerchant
tap SkipJourney
until ShutterExplore
tap ShutterExplore
tap "不装配"
until "第一次探索 · 1/7" 2
state inventories.shop.tutorial.context_guides.explore.status == "active"
tap MapLocate
tap MapLocateTarget_market
wait 0.5
tap Travel_market
wait 0.5
tap DepartSelected
until "第一次探索 · 5/7"
