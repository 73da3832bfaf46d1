# Before his first fight he is told what to look at. While he fights, nothing is in his way.
shop merchant guided
back
set exploration.battle ["homes", 1, 8]
until "第一次探索 · 遇敌准备" 2
see "撤离马上就试，成败各半；失败立刻开战。"
tap StartFight
wait 0.5
no ContextGuideCard
