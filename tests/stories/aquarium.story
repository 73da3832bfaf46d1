# The fisherman's tank: he watches his first fish, and others that he has caught come to it.
shop fisher
tap StoreInventory[6,0]
see "家用鱼缸 · 1 / 5"
wait 0.5
shot tank_first_fish
tap "管理"
see "小丑鱼 · 100 g"
see "15.9 cm · 标准体型 · 稀有"
see "暂无可放入的鱼"
tap "取回"
see "家用鱼缸 · 0 / 5"
see "暂无鱼"
state items.5.inventory == "container_2"
tap "放入"
see "家用鱼缸 · 1 / 5"
state items.5.inventory == "container_4"
back
back
no "家用鱼缸"

tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
back
back
set exploration.location "fishing_station"
set survival.stamina 100
catch koi 2600
catch mandarin 1500
catch trout 900
catch carp 2200
catch bream 300
tap RouteReturn
tap "回家"
tap "是"
tap SkipJourney
until ShutterExplore
tap StoreInventory[6,0]
tap "管理"
shot tank_management
find PutIn_16
tap PutIn_16
find PutIn_17
tap PutIn_17
find PutIn_18
tap PutIn_18
find PutIn_19
tap PutIn_19
find PutIn_20
shot tank_full_management
tap PutIn_20
state items.20.inventory != "container_4"
back
see "家用鱼缸 · 5 / 5"
wait 3
shot tank_full
wait 30
shot tank_full_later
wait 30
shot tank_full_much_later
tap "＋"
see "左右滑动查看鱼缸"
no "管理"
shot tank_close
swipe AquariumPan -150 0
shot tank_close_right
swipe AquariumPan 400 0
wait 2
shot tank_close_left
back
see "管理"
tap "×"
no "家用鱼缸"
restart
tap ContinueShop
tap StoreInventory[6,0]
see "家用鱼缸 · 5 / 5"

# Once the shop has opened nobody reaches into the tank, and on the last day of a rent its fish may be what is
# missing. Whoever opens then reads that first.
tap "×"
set day 7
set weekly {"deadline":14,"bills":[{"amount":500,"deferred":true,"due":7,"fee":50,"paid":0,"security":0}]}
set day 14
set cash 100
plain
tap OpenShop
see "鱼缸里的鱼，开店前取出来才能卖。"
shot plain_fish_before_the_last_opening
tap "先不开店"
state phase == "morning"
plain off
tap ContinueShop
wait 4
hold ShutterLever 0.9
see "鱼缸里的鱼，开店前取出来才能卖。"
see "再拉一次就开店。"
shot fish_before_the_last_opening
state phase == "morning"
hold ShutterLever 0.9
wait 5
state phase == "open"
