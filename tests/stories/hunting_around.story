# What a hunter can do besides: back off, eat, look at the map, and go home with nothing.
shop hunter
set inventories.shop.hunting_seed 5
add biscuit 2 bag
add revolver 1 bag
add ammo 5 bag
set exploration.location "hunting_woods"

# Whoever sets off without a weapon is asked for one.
tap "返回猎场"
no HuntingWeaponSelection
press HuntingForward
pull 0 -50 0.2
until HuntingWeaponSelection
lift
tap HuntingBegin
until "左侧摇杆移动 · 右侧滑动转向"
press HuntingForward
pull 0 -50 0.2
until "前方发现" 60
lift

# How to aim he is told when he sees it, not with other news.
see "准星变成金色，就能射中。"
tap HuntingBackpack
tap "换用"
back
until "已换用左轮手枪"
no "准星变成金色，就能射中。"

# An animal that can't be saved waits.
disk full
until "重试未完成的操作"
see "存储空间不足，进度尚未保存。"
shot hunting_halted
disk free
tap "重试未完成的操作"
wait 1
no "重试未完成的操作"

tap "撤开"
see "确认撤开？"
shot hunting_back_off
tap "确认"
until "你退回了掩体，可继续寻找下一只猎物。"
no "撤开"
shot hunting_backed_off
set survival.stamina 0
press HuntingForward
pull 0 -50 0.2
until "体力不足，请回家或补充口粮。"
lift
tap HuntingBackpack
tap "口粮"
tap "压缩饼干"
tap "返回猎场"
press HuntingForward
pull 0 -50 0.2
wait 2
state survival.stamina < 30
lift

# However many weapons he has, his bag lies below them.
add pistol 3 bag
tap HuntingBackpack
find HuntingPackGrid[0,4]
shot hunting_armoury
tap "地图"
see "当前位置：林缘猎场"
tap "×"
see HuntingForward
tap "暂时撤离"
see "林缘猎场 → 家 · 步行"
tap "回家"
until ShutterExplore 20
