# Empty-handed against two, but with a grenade.
shop merchant
until ShutterExplore
add grenade 1 bag
set exploration.battle ["homes", 1, 2]
until "开始战斗"
tap StartFight
until BattleView[2]
tap BattleView[1]
tap "投掷"
tap Quick_26
tap "确认投掷"
wait 1.25
shot blast
see "这只僵尸已经倒下。"
until FoundItemsGrid
