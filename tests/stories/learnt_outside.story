# What he learns in a fight he reads there, and afterwards that he has won.
shop hunter
set inventories.shop.proficiency {"combat": 95}
set exploration.battle ["homes", 1, 8]
until StartFight
tap StartFight
until "战斗升到2级，学会了「握得稳」" 30
shot learnt_outside
see Pause
until "打赢了。" 30
shot won
