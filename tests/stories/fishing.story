# The first fish: hold the reel, let go, wait, and keep it in the green window.
shop fisher
set items.14 {"inventory": "container_2", "x": 0, "y": 0}
set exploration.location "fishing_station"
tap "到码头钓鱼"
see "按住圆钮，绿条右移；松开，绿条左移"
see "湖湾渔站"
shot fishing_ready
wait 4.2
no "绿条右移"
see "按住下方圆钮，松手抛竿"

bite crucian 1500
press FishingReel
wait 0.6
shot fishing_swing
lift
wait 0.5
shot fishing_throw
until "咬钩了！" 1.6
state survival.stamina == 77
state items.15.quantity == 9
wait 0.4
shot fishing_bite
reel
wait 1
shot fishing_lift
until "刷新体重纪录！" 4
wait 0.5
see "巨大 · 常见"
see "42.9 cm"
see "1.500 kg"
see "钓鱼1级 · 经验 +1"
shot fishing_landed

# It wriggles when it is poked, and can be turned around.
tap 163,420
wait 0.2
shot fishing_poked
swipe 163,420 160 0
shot fishing_turned

# Who leaves the reel alone loses the next one, and hears why. He is still tapping: that casts nothing anew.
bite crucian 1500
hold FishingReel 0.5
until "咬钩了！" 3
wait 5
no "快挣脱了"
shot fishing_fight
until "快挣脱了！" 4
shot fishing_danger
until "离开绿条太久，鱼挣脱了" 8
tap FishingReel
tap FishingReel
wait 0.3
see "跑掉的是鲫鱼 · 1.5 kg"
state survival.stamina == 67
shot fishing_lost

# What was caught goes home in his bag.
tap "背包"
see "鱼获 · 1 / 24 条"
see "鱼篓 1.500 / 30 kg"
shot fishing_catch
tap "一键收进背包"
see "鱼获 · 0 / 24 条"
tap "离开钓鱼"
see "到码头钓鱼"
restart
tap ContinueShop
see "到码头钓鱼"
state items.16.inventory == "container_2"
tap "到码头钓鱼"
no "脱了钩"
