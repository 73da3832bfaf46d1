# Whoever goes out for the first time is told what to do from the door to the way home.
shop merchant guided
back
tap ShutterExplore
tap PrepareOuting
wait 0.5
no ContextGuideCard
back
until "第一次探索 · 1/7" 2
shot first_outing_map
tap MapLocate
wait 0.2
tap MapLocateTarget_apartments
wait 0.5
tap Travel_apartments
until "第一次探索 · 4/7" 2
tap LocationClose
wait 0.5
see Travel_apartments
tap MapLocate
wait 0.2
tap MapLocateTarget_market
wait 0.5
tap Travel_market
wait 0.5
see LocationTravel
see LocationResource0
see LocationResource3
shot first_outing_place
tap DepartSelected
until "第一次探索 · 5/7"
tap SearchPoint_market_0_produce_stall_1
tap "搜索"
until "第一次探索 · 6/7"
wait 0.5
see FoundItemsGrid[0,0]
see FoundItemsGrid[7,1]
shot first_outing_finds
tap TakeAllFinds
tap CloseSearchLoot
until "第一次探索 · 7/7" 2
shot first_outing_return
tap RouteReturn
wait 0.5
no ContextGuideCard
tap "回家"
tap "是"
until Telephone

# He can have it again, and is then told how one packs, too.
tap Telephone
tap PhoneGuideHelp
tap "第一次探索 · 重新看"
tap "不装配"
until "第一次探索 · 1/7" 2
restart
tap ContinueShop
tap ShutterExplore
tap "不装配"
until "第一次探索 · 1/7" 2
tap Travel_market
until "第一次探索 · 2/7" 2
