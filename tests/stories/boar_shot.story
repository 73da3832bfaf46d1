# Whoever shoots at a charging boar sees it run, even if he has missed.
shop hunter
set inventories.shop.hunting_seed 89
set exploration.location "hunting_woods"
tap HuntingBegin
set inventories.shop.hunting_day.slots.0.animal "boar"
press HuntingForward
pull 0 -50 0.2
until "就要冲过来了" 120
lift
swipe 230,430 240 0 0.3
until "正在冲来"
shot boar_charging
tap HuntingShoot
until "受惊逃跑"
shot boar_flees
wait 4
see "生命 100 / 100"
