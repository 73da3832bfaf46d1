# A field for one vegetable: sown, watered, reaped after two nights.
shop merchant
add soil
add seed
add raw_water
add sickle
drag StoreInventory[9,3] StoreInventory[7,3]
state items.27 == null
tap StoreInventory[7,3]
see "土槽 Lv.1"
tap AnimalManage
see "今晚可长 0 / 1 株 · 缺水"
shot field_dry
drag StoreInventory[5,4] Device_water_tank
see "1.00 L / 6 L"
see "过夜生长 · 水肥充足"

# Dung and a bottle that is empty now don't belong into the tank.
drag StoreInventory[5,4] Device_water_tank
see "需要有水的容器。"
see "1.00 L / 6 L"
tap ContainerUpgrade
see "灌溉水缸 6 → 12 L"
see "可用材料不足，请按清单准备。"
shot field_upgrade
tap CancelUpgrade
no ObjectPopup

# The first night it grows, the second it ripens.
tap CloseWindow
wait 0.5
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。" 10
wait 4
tap ShutterRest
shot field_night
tap "关灯休息"
until "跳过"
tap "跳过"
wait 2
tap StoreInventory[7,3]
shot field_ripe
drag StoreInventory[6,5] Grid_container_26[0,0]
see "收获了叶菜，还留下蔬菜种子×"
shot field_reaped
state items.26.state.water == 2
