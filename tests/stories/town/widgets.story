# The map follows the finger, and a tap on a pin picks the place.
tap "地图"
shot town_map
tap Travel_shop
see "选中 shop"
swipe Travel_shop 9 0
see "选中 shop"
tap Travel_market
see "选中 market"
swipe 240,400 0 10
see "选中 market"
swipe 240,300 0 300 0.5
shot town_map_pulled
tap FocusCellar
shot town_map_corner
tap LocatePlayer
back

# Time and strength run down with the way, and stand still while the player looks elsewhere.
tap "出门"
see "07:00 · 体力 100"
wait 0.9
shot town_journey
blur
wait 5
no "到了。"
focus
until "到了。"
tap "出门"
tap "跳过动画"
see "到了。"

tap "搜索"
see "正在搜索这个地方"
wait 1
shot town_search
wait 0.6
see "搜到了东西"
until "到了。"
tap "遇敌"
wait 0.2
shot town_warning
wait 0.8

tap "物品"
shot town_item
tap "收取"
see "收下了。"
no "使用效果"
tap "物品"
tap "用于狩猎"
see "使用效果"
back

tap "搜集"
wait 0.3
tap 240,200
see "恭喜获得"
wait 0.3
shot town_reward
tap 240,200
see "收起来了。"
