# What a full bag leaves behind, what other rooms hold, and when it is too late to go on can be seen at a glance.
shop merchant
add biscuit 19 bag
set exploration.location "apartments"
until RouteBackpack
see "这里被翻过好几遍，剩下的东西不多了。"
tap SearchPoint_apartments_0_corridor_1
tap "搜索"
until FoundItemsGrid
tap TakeAllFinds
see "已转移可放下的物资，剩余物资仍在上方。"
tap CloseSearchLoot
tap "待取1件"
see "搜索所得"
back
tap RouteAdvance
see "当前还有未收物资，离开后会保留"
tap "确认"
until "一户厨房"
tap "区域"
see "1 · 10分钟"
see "未搜1 待取1"

set minute 1350
see "时间不足"
see "该返程了"
tap RouteWorldMap
tap MapFood
tap "压缩饼干"
see "今日已食用 1 / 3份"
tap "返回大地图"
tap MapLocate
tap MapLocateTarget_market
tap Travel_market
tap DepartSelected
see "暂时无法出发"
tap "知道了"
tap LocationClose
tap CurrentJourneyMapHome
see "预计返店 23:"
shot turning_back
