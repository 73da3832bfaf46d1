# Before his first fight he is told what to look at. While he fights, nothing is in his way.
shop merchant guided
back
set exploration.battle ["homes", 1, 8]
until "第一次探索 · 遇敌准备" 2
see "撤离成败各半：成功就回家，失败立刻开战。"
see PreparedWeapon_0
see PreparedWeapon_1
see PreparationLoad
see StartFight
tap StartFight
wait 0.5
no ContextGuideCard

# Beaten before he has seen a place, he is told everything again on his next way, and what he lacks for it.
set exploration.battle.health 1
until HomecomingPlaque 60
tap ResultHome
until Telephone
tap ShutterExplore
tap "不装配"
until "第一次探索 · 1/7" 2
tap Travel_market
until "第一次探索 · 2/7" 2
see "⚠ 生命30 / 100，遇敌多半打不过，先养好伤再去。"
no "行装就绪"
tap LocationClose

# An empty pistol doesn't make him ready, also beside a good blade.
add machete 1 bag
add pistol 1 bag
set survival.health 100
tap Travel_market
see "⚠ 旧手枪没有手枪弹可用。"
no "行装就绪"
shot empty_pistol

# Who was through with the first way before his first fight is told about that all the same, once.
restart
shop merchant
add machete 1 bag
add pistol 1 bag
set inventories.shop.tutorial.context_guides.explore.combat_seen false
set exploration.battle ["homes", 1, 3]
until "第一次探索 · 遇敌准备" 2
tap PreparationLoad
see "弹匣已满或缺少对应弹药。"
tap StartFight
wait 1
state inventories.shop.tutorial.context_guides.explore.combat_seen == true
