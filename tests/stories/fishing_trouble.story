# With a full disk nothing is cast and nothing paid for: the float comes back.
shop fisher
set items.14 {"inventory": "container_2", "x": 0, "y": 0}
set exploration.location "fishing_station"
tap "到码头钓鱼"
disk full
bite crucian 400
hold FishingReel 0.5
until "存储空间不足" 2
wait 1
state survival.stamina == 87
state items.15.quantity == 10

# A landed fish is his also when it can't be saved, and is saved as soon as there is room. The float was at its end.
disk free
set items.14.state {"fishing_tackle_slots": ["cork", ""], "fishing_tackle_uses": [1, 0]}
bite crucian 400
hold FishingReel 0.5
until "咬钩了！" 3
disk full
reel
until "存储空间不足" 5
see "钓获成功"
no "鱼获自动暂存"
disk free
until "已入鱼获格" 2
see "软木浮漂用完了"
bite crucian 300
hold FishingReel 0.5
until "咬钩了！" 3
disk full
reel
until "存储空间不足" 5
tap "背包"
tap "离开钓鱼"
disk free
tap StationBackpack
back
restart
tap ContinueShop
tap "到码头钓鱼"
no "脱了钩"
tap "背包"
see "鱼获 · 2 / 24 条"
tap "返回"
hold FishingReel 0.5

# Nor does it go into his bag: what can't be saved stays where it was.
until "咬钩了！" 3
until "离开绿条太久，鱼挣脱了" 12
tap "背包"
disk full
drag FishingLootGrid[0,0] FishingCatchInventory[2,2]
see "存储空间不足"
see "鱼获 · 2 / 24 条"
disk free
drag FishingLootGrid[0,0] FishingCatchInventory[2,2]
see "鱼获 · 1 / 24 条"
state items.16.inventory == "container_2"

# Whoever comes back after the game has ended in a fight reads where fish and bait have gone, once.
tap "返回"
wait 1
hold FishingReel 0.5
until "咬钩了！" 3
restart
tap ContinueShop
tap "到码头钓鱼"
see "上一竿没收完你就走了，鱼脱了钩。"
state survival.stamina == 47
tap "背包"
tap "离开钓鱼"

# What he doesn't pack stays there, and he reads it on every way home.
tap RouteReturn
see "鱼篓里还有1条鱼没收进背包，带不回家。点「返回」，进「到码头钓鱼」，在「背包」里收好。"
tap "返回"

# What he opens from the station's card lies above it, also when the page beneath is built anew.
tap StationBackpack
tap RoutePackFinds
tap TidyBag
see "进度已保存。"
see SearchBackpackGrid[0,0]
tap CloseSearchLoot

# Rods of the first shops that had no room yet are brought up to date when he comes here.
set inventories.shop.fishing_profile.rod_inventory_version 1
tap "到码头钓鱼"
no "脱了钩"
state inventories.shop.fishing_profile.rod_inventory_version == 2

# Without room in his bag they wait, and whoever chooses a rod reads why one is missing.
tap "背包"
tap "离开钓鱼"
set inventories.shop.fishing_profile {"rod_inventory_version": 1, "rods": {"forest": 1, "salvage": 1}}
add leather_vest 1 bag
add leather_vest 1 bag
add leather_vest 1 bag
tap StationWorldMap
tap OutingStatus
tap OutingRod
see "旧鱼竿需要实体存放位置"
shot fishing_old_rod
back
back
set inventories.shop.merchant_visit.merchant "hardware"
tap CloseExplorationMap
see "鱼篓里还有1条鱼没收进背包，带不回家。想要的话，先回钓点，在「背包」里收好。"
tap "回家 →"
tap "否"
until SkipJourney
tap SkipJourney
until ShutterRest
tap ShutterRest
see "钓点的鱼篓里还有1条鱼，过了夜就没了。"

# The plain shop says so, too.
plain
tap Rest
see "钓点的鱼篓里还有1条鱼，过了夜就没了。"
