# Beaten, he reads what it has cost him before he goes home.
shop merchant
until ShutterExplore
add water 2 bag
add cookies 3 bag
set exploration.battle ["homes", 5, 12]
until "战前准备"
set exploration.battle.health 6
tap StartFight
until HomecomingPlaque 60
see "遗失5件 · 生命只剩30，先养好伤再出门。"
shot defeat

# So does whoever opens the game again, which had ended in that moment, until he has recovered.
restart
tap ContinueShop
see "遗失5件 · 生命只剩30，先养好伤再出门。"
plain
until "遗失5件 · 生命只剩30，先养好伤再出门。"

# Whoever sleeps with an open wound reads there, too, what that costs.
set survival.injured true
tap Rest
see "醒来生命只有50"
tap "继续整理"
set survival.injured false

set survival.health 60
plain off
tap ContinueShop
see "已读取存档并恢复。"
