# Three measures of grain and a litre of water are rice wine in two days.
shop merchant
add brewery
add grain 3
tap StoreInventory[7,3]
see "酿造台 · Lv.1"
see "原料还不够，拖进来或快速添加吧。"
shot brewery
tap "葡萄酒"
see "需要2级酿造台。"
shot brewery_too_low
tap "米酒"
tap BrewFill
see "谷物 3/3"
see "净水 1000/1000 ml"
see "原料齐了，可以开工。"
shot brewery_ready
tap "开始酿造"
see "还要2天，明早再来看看。"
shot brewery_at_work
back
wait 0.5
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。" 10
wait 5
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
until "一桶米酒酿好了，回酿造台收一下。"
shot brewery_morning
wait 5
tap StoreInventory[7,3]
see "可以收好这批酒了。"
shot brewery_done
tap "领取成品"
see "收好了。"
see "成品已存入：储物箱 #1（1列1行起，2件）"
shot brewery_collected
see "原料还不够，拖进来或快速添加吧。"
tap BrewFill
see "还缺谷物×3"
tap DeviceManage
shot brewery_management
tap "物品"
see "酿造台 Lv.1"
tap ContainerManage
shot brewery_grid_management
tap "酿造"
see "酿2天 · 收获2份"
back
back
tap StoreInventory[0,0]
tap Grid_container_1[0,0]
see "米酒"
back
tap Grid_container_1[1,0]
see "米酒"
