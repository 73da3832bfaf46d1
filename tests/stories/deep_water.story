# The fisherman's own rod at the wreck: it asks for a movement of the thumb.
shop fisher
set inventories.shop.fishing_bond {"version": 2, "target_species": "spotted_scat", "started_day": 1, "visit_due": 1, "batch": 1, "bait_left": 0, "bait_due": 4, "bait_ready": false, "completed_day": 1, "rod_presented": true, "rod_claimed": true}
set items.14 {"inventory": "container_2", "x": 0, "y": 0}
set items.14.kind "fishing_rod_salvage"
set items.14.state {"story_reward": "fishing_bond_rod", "display_name": "归潮 · 老韩的特制海竿"}
set exploration.location "sunken_bay"
tap "到码头钓鱼"
see "沉船湾 · 深水钓点"
shot deep_ready

bite crucian 300
hold FishingReel 0.6
until "咬钩了！" 3
press FishingReel
until "向右滑 →" 6
shot deep_cue
pull 30 0 0.1
see "漂亮！+10"
shot deep_praise

# Called away: the reel is free, and the fish is still on.
blur
wait 60
lift
focus
wait 0.5
no "鱼挣脱了"
shot deep_again
