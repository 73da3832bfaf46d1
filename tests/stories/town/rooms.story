# A room: what can be searched says what that costs, or why it can't be done. Touching anything puts away what
# was only to be read.
tap "房间"
shot town_room
see "其他区域仍有未搜"
tap SearchPoint_apartments_1_home_kitchen_stash
no "其他区域仍有未搜"
see "15分钟 · 5体力"
shot town_point
tap SearchPointClose
tap SearchPoint_apartments_1_home_kitchen_2
see "体力不足，可食用"
tap SearchPointConfirm
no "正在搜索"
tap SearchPointClose
no "体力不足，可食用"
see "放弃余物"
tap SearchPoint_apartments_1_home_kitchen_1
tap "物资"
see "看看："
tap SearchPointClose

tap "区域"
shot town_areas
swipe RevisitArea_4 -600 0
tap RevisitArea_10
see "去第10段"
tap "区域"
no RevisitArea_10

# Walking, and searching: nothing else can be pressed meanwhile.
tap "深入"
wait 0.5
no "预计返店"
shot town_walk
until "到了。"
see "预计返店"
tap SearchPoint_apartments_1_home_kitchen_stash
tap "搜索"
wait 0.5
tap "地图"
no "地图。"
shot town_searching
until "到了。"
back

# Finds go into the bag one by one or all at once.
tap "收获"
shot town_finds
drag FoundItemsGrid[0,0] SearchBackpackGrid[3,3]
see "target"
shot town_finds_moved
drag FoundItemsGrid[1,0] FoundItemsGrid[6,3]
see "没有放下，物品仍在原位。"
tap FoundItemsGrid[1,0]
see "第1件"
tap SearchBackpackGrid[0,0]
see "包里的water"
tap "一键转移"
see "已转移可放下的物资"
tap CloseSearchLoot
back

tap "回程"
shot town_bag
tap "返回"
back
tap "回程"
see "仅转移材料"
shot town_cargo
tap "一键转移"
see "转移。"
back

tap "地点"
shot town_place
