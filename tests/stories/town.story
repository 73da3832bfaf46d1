# In front of the shop: what a search about it brings, what the radar finds, and places that are put away.
shop merchant
until ShutterExplore
tap ShutterExplore
tap "不装配"
tap NearbyForage
see "花 1 小时、10 点体力，在店旁找一点物资？"
tap "确认"
until "恭喜获得"
state minute == 480
tap 240,700
see "恭喜获得"
wait 0.6
shot reward
tap 240,700
wait 0.5
no "恭喜获得"

# Nobody is asked about what he would be refused.
set survival.stamina 9
tap NearbyForage
see "体力不够了，休息后再去找找吧。"
no "确认"
tap MapRadar
see "体力不够了，休息后再探测吧。"
no "确认"
set survival.stamina 39
tap MapRadar
tap "确认"
wait 0.5
see "找到了：园艺中心"
see Travel_garden_center
shot radar
tap MapLocate
tap "旧菜市场"
wait 0.3
tap Travel_market
tap RemoveLocation
see "要暂时隐藏这个地点吗？"
tap "确认"
see "隐藏地点 1"
tap HiddenPlaces
shot hidden
tap RestorePlace_market
see "隐藏地点 0"
tap Travel_shop
see ShutterExplore
tap ShutterExplore
tap "不装配"
set survival.stamina 100
tap MapLocate
tap "旧公寓"
wait 0.3
swipe Travel_apartments 9 0
see "从家出发"
tap LocationClose
swipe Travel_apartments 10 0
no "从家出发"
tap Travel_apartments
tap DepartSelected
wait 1.7
blur
wait 3
see "体力 9"
shot halfway
focus
back
until "预计返店"
