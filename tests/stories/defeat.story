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
set survival.health 60
restart
tap ContinueShop
see "已读取存档并恢复。"
