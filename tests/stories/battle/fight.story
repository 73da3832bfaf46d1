# Two walkers against a pistol.
tap Encounter
type homes 1 2 pistol:6
tap "开战"
see "有僵尸靠近，准备战斗。"
see "6/6"
shot begins
tap BattleView[1]
see "目标：普通僵尸"
wait 2
shot fight
until "won" 10
see "won：第 43 刻，生命 100"

# Who comes.
tap "普通僵尸"
see "生命 60"
see "普通伤害 9"
see "走得慢，靠近后会挥爪。"
shot card
tap 240,40
no "生命 60"
