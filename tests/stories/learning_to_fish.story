# The fish that brings a new level tells what he has learnt.
shop fisher
set items.14 {"inventory": "container_2", "x": 0, "y": 0}
set inventories.shop.proficiency {"fishing": 14}
set exploration.location "fishing_station"
tap "到码头钓鱼"
bite crucian 1500
hold FishingReel 0.6
until "咬钩了！" 3
wait 0.4
reel
until "钓鱼升至2级 · 经验 +1" 6
see "学会了「稳住竿梢」"
wait 0.5
shot learnt_by_fishing
