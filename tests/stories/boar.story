# A boar that is startled close by charges. Whoever shoots at it in time sees it run.
shop hunter
set inventories.shop.hunting_seed 89
set exploration.location "hunting_woods"
tap HuntingBegin
set inventories.shop.hunting_day.slots.0.animal "boar"
press HuntingForward
pull 0 -50 0.2
until "前方发现野猪" 60
shot boar_far
until "正在冲来" 90
shot boar_charges
until "冲撞受伤，生命 -18。猎物冲了过去，转身还能追。"
shot boar_hit
lift
see "生命 82 / 100"
until "冲撞后逃跑"

# After a restart it isn't told again.
wait 3
restart
tap ContinueShop
until "冲撞后逃跑"
no "冲撞受伤"

# Whoever goes home meanwhile won't find it again, and reads so.
tap "暂时撤离"
see "离开猎场，野猪就会跑掉。"
shot boar_left
