# A worn knife is mended with a kit.
shop merchant
add weapon_repair_kit
add pistol
add padded_coat
add armor_repair_kit
set items.25.state.durability 40
set items.27.state.loaded 5
wait 0.1
tap StoreInventory[6,3]
see "耐久 40/100"
shot weapon
tap WeaponDetailsToggle
see "需要同级维修台"
shot weapon_details
tap RepairEquipment
see "耐久 40 → 85"
shot repair_kits
tap UseHomeRepairKit_26
see "已修复，消耗一个维修包。"
see "没有可用的对应维修包"
state items.25.state.durability == 85
state items.26 == null
tap "返回装备"
see "耐久 85/100"
tap EquipAtHome
tap PopupClose

# The rounds come out of a gun.
tap StoreInventory[8,3]
see "已装 5 发"
shot gun
tap UnloadWeaponAmmo
see "卸下手枪弹×5"
see "卸弹0"
state items.27.state.loaded == 0
tap PopupClose

# Armour is put on, and mended as the kit suggests.
set items.28.state.durability 70
tap StoreInventory[5,4]
shot armour
tap EquipArmor
see "脱下护甲"
state items.28.inventory == "worn"
tap PopupClose
tap StoreInventory[7,4]
shot kit
tap ChooseEquipment
see "厚棉衣 · 耐久70"
tap RepairWithKit_28
see "已修复，消耗一个维修包。"
see "当前耐久 100 / 100"
state items.29 == null
