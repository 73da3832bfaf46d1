# A day in the town: to a room and its finds, deeper, back to an earlier room, and home before noon.
shop merchant
until ShutterExplore
tap ShutterExplore
tap "不装配"
tap MapLocate
shot locator
tap "旧公寓"
wait 0.5
tap Travel_apartments
see "从家出发 · 50分钟 · 体力17"
see "危险 ●●○○○ · 遇敌3～5只"
shot place_card
tap DepartSelected
wait 1.5
shot journey
tap SkipJourney
until "预计返店 08:40"
shot room
tap SearchPoint_apartments_0_corridor_1
shot point
tap "搜索"
until FoundItemsGrid
shot finds
tap TakeAllFinds
see "已全部转移"
shot taken
tap CloseSearchLoot
see "08:05"
tap RouteBackpack
shot pack
tap CloseModal
tap RouteWorldMap
shot journey_map
back
tap RouteAdvance
wait 3
shot deeper
tap "区域"
tap RevisitArea_1
until "09:15"
shot first_room
restart
tap ContinueShop
until "楼道"
see SearchPoint_apartments_0_corridor_2
tap RouteReturn
shot way_home
tap "回家"
shot storage
back
no "是否将本次带回的物品快速放入仓库？"
tap "回家"
tap "是"
until SkipJourney
tap SkipJourney
until ShutterExplore
shot home_again
state minute == 605
state survival.stamina == 56

# In the evening the door says until when the shop can still open.
set minute 1200
tap ShutterExplore
see "今天还没开店，要开就22:00前回来。"
