# Out in the town every thing he carries has a card that tells what he can do with it.
shop merchant
add biscuit 2 bag
add weapon_repair_kit 2 bag
add padded_coat 1 bag
add knife 1 bag
set items.31.state.durability 40
set exploration.location "apartments"
until RouteBackpack
tap RouteBackpack
tap CombatBackpackGrid[0,0]
see "食用 · 今日剩余3份"
shot field_food
tap "食用 · 今日剩余3份"
state survival.meals_eaten == 1
see "随身物资"
tap CombatBackpackGrid[0,1]
tap "穿戴 / 脱下"
state items.30.inventory == "worn"

# A kit mends the knife in his hand, and another one the rest.
tap CombatBackpackGrid[2,1]
shot field_weapon
tap "装备 / 切换"
state items.31.inventory == "hands"
swipe PackScroll 0 -300
wait 1
tap InspectHeld_31
tap "使用维修包"
see "武器维修包 ×2 · 恢复45耐久"
shot field_kits
tap "武器维修包 ×2"
state items.31.state.durability == 85
tap UseKit_29
shot field_targets
tap "匕首 · 耐久 85"
state items.31.state.durability == 100
tap InspectHeld_31
tap "使用维修包"
see "没有可用的对应维修包，或装备已经完好。"
tap "关闭"
tap InspectHeld_31
tap "卸下"
state items.31.inventory == "container_2"

swipe PackScroll 0 300
wait 1
# Turning needs room. Then the card stays open.
tap CombatBackpackGrid[0,1]
tap "旋转物品"
see "这里转不开，请先挪开旁边的物品。"
tap CombatBackpackGrid[1,0]
see "体力是满的，这份先留着。"
back
set survival.stamina 60
tap CombatBackpackGrid[1,0]
tap "食用 · 今日剩余2份"
tap CombatBackpackGrid[0,1]
tap "旋转物品"
state items.31.rotated == true
see "装备 / 切换"

# What he has found he takes from its card.
back
tap CloseModal
tap SearchPoint_apartments_0_corridor_1
tap "搜索"
until FoundItemsGrid
tap FoundItemsGrid[0,0]
tap "收取"
state exploration.pending.0.quantity == 0
see "进度已保存。"

# A gun is loaded from its card.
add pistol 1 bag
add ammo 6 bag
tap SearchBackpackGrid[0,1]
shot field_gun
tap "预装背包枪械与弩"
state items.33.state.loaded == 6
