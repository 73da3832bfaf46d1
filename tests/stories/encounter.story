# Somebody bars the way: who is coming, the last choices before it, and a fight to its end.
shop merchant
until ShutterExplore
add pistol 1 bag
add crowbar 1 bag
add knife 1 bag
add medkit 1 bag
set exploration.battle ["homes", 5, 8]
until "战前准备"
see "×7"
see "100 / 100"
see "战败会丢装备和包内物资。"
shot before

# That he couldn't be saved is told at the foot of the page, and pushes nothing out of it.
disk full
sleep
see "存储空间不足，进度尚未保存。"
tap PreparationLoad
see "弹匣已满或缺少对应弹药。存储空间不足，进度尚未保存。"
see SlipAway
shot unsaved
disk free
sleep
no "进度尚未保存"
swipe EnemyRoster -60 0
no "×7"
shot others
tap EnemiesBefore
tap "×7"
see "普通僵尸"
see "生命 60"
see "普通伤害 9"
shot walker
tap EnemyInfoClose
tap PreparationPack
tap CombatBackpackGrid[0,1]
see "主、副装备位已满，先点击已装备的物品卸下。"
shot pack_in_fight
back
tap PreparationRemote
see "关闭"
tap StartFight
wait 1
shot fight
back
see "继续"

# Whoever closes the game in the middle of it finds it waiting for him.
tap "继续"
wait 0.5
restart
tap ContinueShop
until "继续"
shot again
tap "继续"
until "暂停"
sleep
see "继续"

# Nobody bites him while he is asked whether he wants to leave.
tap "继续"
wait 0.5
close
see "准备打烊？"
tap "继续游玩"
see "继续"

# Time that can't be saved doesn't pass.
tap "继续"
disk full
until "重试未完成的操作"
see "存储空间不足，进度尚未保存。"
shot halted
back
see "准备打烊？"
tap "继续游玩"
disk free
tap "重试未完成的操作"
until "暂停"
no "重试未完成的操作"

set exploration.battle {"health": 50}
tap Medicine
see "50 / 100"
tap "生命 +30"
wait 0.1
see "+30"

# Whoever has nothing but a gun reads what it means not to shoot.
restart
shop merchant
add pistol 1 bag
set exploration.battle ["homes", 1, 8]
until "战前准备"
no "关着就没法还手"
tap PreparationRemote
see "关着就没法还手"
shot unarmed_by_choice

# What ails him comes before advice.
tap StartFight
tap Pause
set exploration.battle {"jam": 30, "stun": 20, "action_lock": 10}
see "枪械受阻 · 眩晕 · 操作中"

# Who has slipped away is asked about his finds on every way into the shop.
restart
shop merchant
set inventories.shop.opening.id "scavenger"
set exploration.battle ["homes", 1, 8]
add biscuit 1 bag
set exploration.loot_uids [26]
set items.26.state {"loot_day": 1}
until "撤离 · 必定成功"
see "撤离就回家，这次外出到此结束。"
shot safe_way_out
tap SlipAway
until "随身物资都已带回。"
no ResultBack
shot slipped_away
back
see "是否将本次带回的物品快速放入仓库？"
tap "否"
until "已返回店铺，物资保留在背包中。"
