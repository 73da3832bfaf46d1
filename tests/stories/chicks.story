# Two hens and a cock give two fertile eggs a night. One hatches in the incubator, and the coop is full by then.
shop merchant
add coop
add incubator
add chicken 1 coop
set items.28.state {"sex": "male", "age": 4, "life_age": 4, "growth": 4, "weight_g": 1800, "traits": []}
add chicken 1 coop
set items.29.state {"sex": "female", "age": 4, "life_age": 4, "growth": 4, "weight_g": 1800, "traits": []}
add chicken 1 coop
set items.30 {"x": 0, "y": 2}
set items.30.state {"sex": "female", "age": 4, "life_age": 4, "growth": 4, "weight_g": 1800, "traits": []}
add feed 2
tap StoreInventory[7,3]
tap AnimalManage
drag StoreInventory[9,3] Device_feeder
drag StoreInventory[9,3] Device_feeder
see "2000 kcal"
shot coop_care

# Its windows replace each other: the way back leads through them, × closes them.
tap WindowBack
see "住户 3 / 3 只"
tap CloseWindow
wait 0.5
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。" 10
until "收集了 2 枚鸡蛋。"
wait 5
tap StoreInventory[7,3]
tap AnimalManage
see "2 枚"
tap egg_bin
tap Grid_egg_bin_26[0,0]
see "受精蛋 · 可放入孵蛋器，睡一晚孵出雏鸡。"
shot fertile_egg
back
see "鸡蛋"
no egg_bin
back
see egg_bin
back
see "住户 3 / 3 只"
back

tap StoreInventory[5,5]
see "请先选择一枚受精蛋。普通鸡蛋不能孵化。"
shot incubator_empty
tap "受精蛋 #"
see "第3天可领取雏鸡。"
shot incubator_chosen
tap StartIncubation
see "已放入一枚受精蛋，无需燃料，睡一晚即可领取雏鸡。"
see "正在孵化1枚"
shot incubator_at_work
back
wait 0.5
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
wait 5
tap StoreInventory[5,5]
see "1只雏鸡已孵出"
see "鸡舍已满，雏鸡保留在孵蛋器等待安置。"
shot chick_waits
see "公雏鸡 · 贪吃、健壮"
restart
tap ContinueShop
tap StoreInventory[5,5]
see "公雏鸡 · 贪吃、健壮"
back

# For a fourth chicken the coop has to grow.
add wood 5
add wood 5
add wire 5
add scrap 5
tap StoreInventory[7,3]
tap AnimalManage
tap ContainerUpgrade
see "住户 3 → 6 只"
shot coop_upgrade
tap ConfirmUpgrade
see "设施升级成功，已按新等级生效。 · Lv.2"
shot coop_upgraded
tap CloseWindow
tap StoreInventory[5,5]
tap "安置1只雏鸡"
see "已安置1只雏鸡，0只仍待领取。"
see "请先选择一枚受精蛋"
shot chick_housed
