# How the player is, and what he wears and holds, lies behind "状态".
shop merchant
set survival {"health": 62, "injured": true}
add knife 14
add machete 2 crate
add padded_coat
set items.42.state.durability 40
add armor_repair_kit 1
tap PlayerStatus
see "受伤中 · 可用绷带处理"
see "62 / 100"
see "主手 · 左手"
no "使用绷带"
add bandage 1 crate
shot body_status
tap "使用绷带"
see "身体状况良好"

# Whoever would sleep with an open wound can dress it in the question before the night.
back
set survival.injured true
wait 0.5
tap ShutterRest
no DressWound
tap CancelRest
add bandage
tap ShutterRest
see "先用绷带，醒来就是满的"
shot body_rest
tap DressWound
no "先用绷带"
state survival.injured == false
tap CancelRest
tap PlayerStatus
tap "在家整理装备"
see "共18件"
tap HomeFilter_weapon
see "为主手选装备 · 共17件"
see "1 / 3"
tap HomeEquip_25
see "装备已保存。"
see HomeEquipmentCard_25
state items.25.inventory == "hands"
shot body_equipment

# What he held changes places with what he takes out of a crate.
tap "下一页"
tap "下一页"
see "3 / 3"
find HomeEquip_41
tap HomeEquip_41
see "装备已保存。"
see "3 / 3"
state items.41.inventory == "hands"
state items.25.inventory == "container_1"
state inventories.container_2.combat_loadout == [41,0]
shot body_last_page

# The other hand, and the body.
find HomeSlot_1
tap HomeSlot_1
see "为副手选装备"
tap "上一页"
find HomeEquip_36
tap HomeEquip_36
state items.36.x == 12
state inventories.container_2.combat_loadout == [41,36]
tap "下一页"
find HomeEquip_41
tap HomeEquip_41
state items.41.inventory == "shop"
find HomeSlot_2
tap HomeSlot_2
see "共1件"
tap "穿上"
state items.42.inventory == "worn"
shot body_armour
tap RepairHeld
see "使用维修包 · 厚棉衣"
back
tap HomeUnequip
state items.42.inventory == "shop"
back

# A weapon's own page leads to the place where it is held, and a broken one can only be mended.
set items.39.state {"durability": 0}
tap StoreInventory[5,6]
tap EquipAtHome
see "3 / 3"
shot body_broken
back

# The guide leads to what he has standing on the floor.
add cage
add soil
tap PlayerStatus
tap PlayerTab_guide
shot body_guide
tap "打开我的土槽"
no "从种下到收获"
shot body_soil
tap PlayerStatus
tap PlayerTab_guide
tap "养殖 / 宰杀"
see "还没有鸡笼"
tap "打开我的养殖笼"
see "投食器"
