# A fight that is won after 43 tenths of a second. Then the place is his.
shop merchant
until ShutterExplore
add pistol 1 bag
set items.26.state {"loaded": 6}
set exploration.battle ["homes", 1, 2]
until "开始战斗"
tap StartFight
wait 4
shot end
until FoundItemsGrid
state exploration.battle.ticks == 43
state exploration.battle.health == 100
state items.26.state.loaded == 2
state minute == 452
state inventories.shop.proficiency.combat == 20
see "打赢了。把留下的东西收进背包吧。"
shot won
tap CloseSearchLoot
until "预计返店"

# A wound is told during the fight, and what broke is named after it.
restart
shop merchant
add pistol 1 bag
set items.26.state {"loaded": 6, "durability": 1}
set exploration.battle ["homes", 1, 2]
until "开始战斗"
set exploration.battle.injured true
tap StartFight
see "受伤了：攻击和装填变慢，可用绷带包扎。"
until "旧手枪用坏了。" 30
shot worn_out

# So it is where nothing is left behind.
restart
shop merchant
add machete 1 bag
set exploration.battle ["homes", 1, 3]
until "开始战斗"
set exploration.battle.zombie_meat_claimed true
tap StartFight
until "打赢了。" 30
no FoundItemsGrid
shot nothing_left

# Who runs reads it where he is told what he has brought home.
restart
shop scavenger
add pistol 1 bag
set exploration.battle ["homes", 1, 2]
until "开始战斗"
tap StartFight
set items.16.state.durability 0
tap Retreat
tap "确认撤退"
until "随身物资都已带回。旧手枪用坏了。" 60
