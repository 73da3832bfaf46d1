# A new hunter walks to the wood, creeps up on his first rabbit and brings home a perfect pelt.
shop hunter
set inventories.shop.hunting_seed 2
tap ShutterExplore
tap "不装配"
wait 1
swipe 60,250 360 330
swipe 60,250 200 150
tap Travel_hunting_woods
see "前往 60分钟 · 体力20"
see "体力还够在林中走304米"
shot hunting_card
tap DepartHuntingWoods
until HuntingWeaponSelection 20
see "箭 · 已装0 / 备用20"
shot hunting_weapons
tap HuntingBegin
see "体力 80 · 行走 0米 · 返程60分 · 08:00"
press HuntingForward
pull 0 -50 0.2
wait 3
shot hunting_trail
until "前方发现野兔 · 松手停步，靠近后射击。" 60
see "准星变成金色，就能射中。"
lift
see "体力 59 · 行走 80米 · 返程101分 · 09:21"

# While he looks into his pack nothing moves. A restart leads into the same wood, which waits for him.
tap HuntingBackpack
state exploration.hunting.time.paused == true
state exploration.hunting.trail.animal_s == 120.21871948242188
wait 10
state exploration.hunting.trail.animal_s == 120.21871948242188
shot hunting_pack
back
restart
tap ContinueShop
until "野兔 40米" 5
see "猎物还在，动一动就继续。"
wait 5
state exploration.hunting.trail.animal_s == 120.21871948242188

# Half a push is half as fast, and hardly heard.
press HuntingForward
pull 0 -24 0.2
wait 22
lift
shot hunting_near
# Whoever comes back may go on with any button.
restart
tap ContinueShop
until "猎物还在" 5
tap HuntingDeadEye
see "拖动对准红色弱点"
drag 240,430 HuntingWood[head]
shot hunting_dead_eye
tap "标记 ＋"
see "射击 · 1"
tap HuntingShoot
until "完美皮毛 · 搜索猎物收取"
see "先走到它身边，再点「搜索」"
hear combat_actions/bow_1
shot hunting_kill

# He walks up to it and stops before it.
press HuntingForward
pull 0 -50 0.2
until HuntingSearch 30
wait 2
lift
shot hunting_carcass
add boar_hide 1 bag
tap HuntingSearch
see "野兔身上的物资"
tap "一键转移"
see "空格还够，动手挪一挪，剩下的也许放得下。"
no "背包已整理"
set items.15 null
set items.13 {"x": 0, "y": 3}
set items.12 {"x": 2, "y": 1}
set items.14 {"x": 2, "y": 3}
tap "一键转移"
see "背包已整理，已全部转移"
shot hunting_finds
tap "离开"
until "收猎" 20
no "请先前往林缘猎场。"
shot hunting_home
tap "回家"
see "是否将本次带回的物品快速放入仓库？"
tap "是"

# A perfect pelt is worth more than others, and says so.
wait 2.5
tap StoreInventory[0,0]
wait 1
tap Grid_container_1[2,0]
see "基础价值 420"
