# A pair of rats and a sack of feed: after four nights there are four, and the sack is nearly empty.
shop merchant
add cage
add rat 1 cage
set items.27.state {"sex": "male", "age": 3, "life_age": 3, "growth": 3, "weight_g": 400, "traits": []}
add rat 1 cage
set items.28.state {"sex": "female", "age": 3, "life_age": 3, "growth": 3, "weight_g": 400, "traits": []}
add feed
tap StoreInventory[7,3]
see "食物 0 · 今晚要 200 kcal"
tap AnimalManage
shot herd_hungry
drag StoreInventory[9,3] Device_feeder
see "1000 kcal"
state items.29 == null

tap manure_bin
see "粪便"
shot herd_bin
tap CloseWindow
no Window_container_26

# What is simply put into the cage feeds nobody, and the cage says so.
add feed 2
tap StoreInventory[7,3]
drag StoreInventory[9,3] Grid_container_26[0,3]
see "笼里的饲料要放进"
shot herd_loose_feed
drag Grid_container_26[0,3] StoreInventory[9,3]
no "笼里的饲料要放进"
back
wait 0.5
tap ShutterRest
no "会挨饿"
tap "关灯休息"
until "第2天，天亮了。" 10
until "一只成年母鼠开始孕育幼鼠。"
state morning_report.2 == "鼠笼消耗 200 / 200 kcal。"
wait 5
tap StoreInventory[7,3]
tap Grid_container_26[2,0]
see "还需 3 晚生产 · 预计 2 只幼鼠"
shot herd_mother
back
back
wait 0.5
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
wait 2
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
wait 2
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
wait 5
tap StoreInventory[7,3]
see "住户 4 / 6 只"
shot herd_young
tap Grid_container_26[4,0]
see "母鼠 · 幼年 · 日龄 0"
back
tap Grid_container_26[0,1]
see "公鼠 · 幼年"
shot herd_pup
back
back
wait 0.5

# The question before the night says who will go hungry.
tap ShutterRest
see "鼠笼：还缺"
shot herd_will_starve
tap "关灯休息"
until "跳过"
tap "跳过"
wait 2
tap StoreInventory[7,3]
see "食物 0 ·"
