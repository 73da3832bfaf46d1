# Two walkers against a pistol.
tap Encounter
type homes 1 2 pistol:6
tap "开战"
see "有僵尸靠近，准备战斗。"
see "6/6"
until "点击僵尸锁定目标"
tap BattleView[1]
see "目标：普通僵尸"
wait 1
shot shot_at
until "won" 10
see "won：第 43 刻，生命 100"

# The same with a grenade: he aims at the nearer one, and both fly apart.
tap Encounter
type homes 1 2 grenade
tap "开战"
wait 2
tap BattleView[1]
tap Throw
tap "×1"
see "落点"
shot aimed
tap "确认投掷"
no "落点"
wait 1.35
shot fight_blast
see "这只僵尸已经倒下。"
until "won"

# Time stands still while he thinks, and flees only if he means it.
tap Encounter
type homes 1 2 riot_shield
tap "开战"
tap Speed
see "2×"
back
see "继续"
tap Retreat
see "确认撤退？"
tap "取消"
tap "继续"
tap Retreat
tap "确认撤退"
see "撤退 "
tap Reload
see "这件装备不需要换弹。"
until "撤退失败，冷却结束后可再试。"

# Who has nothing left to shoot with reads it above his hands.
restart
tap Encounter
type homes 1 2 pistol:1
tap "开战"
until "弹药用尽，换把武器"
shot out_of_rounds

# So does who has told himself not to shoot and has nothing to strike with.
restart
tap Encounter
type homes 1 2 pistol:6
tap "开战"
tap Backpack
tap Remote
see "远程：关闭"
tap CloseCombatBackpack
see "远程关着，到「背包」里开启"
shot holds_fire

# Who comes on the worst days.
restart
tap "普通僵尸"
see "生命 60"
see "普通伤害 9"
see "走得慢，靠近后会挥爪。"
shot enemy_card
tap 240,40
no "生命 60"
