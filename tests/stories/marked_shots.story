# Called away while his marked shots are fired, he goes on with them by the same button.
shop hunter
set inventories.shop.hunting_seed 2
set exploration.location "hunting_woods"
tap HuntingBegin
set inventories.shop.hunting_day.slots.0.animal "boar"
press HuntingForward
pull 0 -50 0.2
until "前方发现野猪" 60
wait 16
lift
tap HuntingDeadEye
drag 240,430 HuntingWood[heart]
tap "标记 ＋"
wait 0.5
tap "标记 ＋"
see "射击 · 2"
tap HuntingShoot
until "伤害"
restart
tap ContinueShop
until "猎物还在，动一动就继续。"
wait 2
see "射击 · 1"
tap HuntingShoot
until "野猪倒在" 5
