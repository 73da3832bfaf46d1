# Two bottles of dirty water go through the purifier overnight, and come out as clean water in a bucket.
shop merchant
add purifier
add raw_water 1 purifier
add raw_water 1 purifier
add filter 1 purifier
add water_bucket 1 purifier
tap StoreInventory[7,3]
see "净水器 Lv.1"
shot purifier_grid
tap AnimalManage
see "尚未安排加工。"
tap "安排净水 · 3 L"
see "设备内原水不足，整批暂停。"
tap "安排净水 · 2 L"
see "今晚原水 2 + 滤芯次数 2 → 净水 2"
shot purifier_planned
tap ContainerUpgrade
see "每晚净水 3 → 6 L"
back
tap CloseWindow
wait 0.5
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。"
wait 4
shot clean_water_morning
tap StoreInventory[7,3]
shot purifier_done
state items.26.state.batch == 0

# Put away it does nothing by night, and says so.
add equipment_cabinet
add purifier 1 equipment_cabinet
tap CloseWindow
wait 0.5
tap StoreInventory[5,4]
tap Grid_container_31[0,0]
tap StoredDeviceContents
tap AnimalManage
tap "安排净水 · 2 L"
see "批量 2：请先将设施放回店内。"
shot purifier_put_away
