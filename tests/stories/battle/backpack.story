# What he carries, in the middle of a fight.
tap Encounter
type homes 1 2 machete pistol:6 ammo:12 grenade:2 molotov:1 bandage:2 medkit padded_coat knife
tap "开战"
tap Pause
tap Backpack
see "已暂停 · 点击物品更换装备"
shot backpack
tap CombatBackpackGrid[3,1]
see "主、副装备位已满，先点击已装备的物品卸下。"
tap PackHand_1
see "装备等级"
shot backpack_card
tap RepairEquipped
see "战斗中无法维修"
tap "卸下"
see "右手 · 空位"
tap CombatBackpackGrid[3,1]
see "右手 · 匕首"
see "装备中 1.0 秒"
tap CombatBackpackGrid[1,1]
see "厚棉衣 · 减伤 1 · 耐久 100"
shot backpack_armed

# What heals and what is thrown is quickly at hand.
tap "药品"
tap "生命 +30"
see "生命已满，不需要治疗。"
shot backpack_medicine
tap "投掷"
tap "×2"
no "随身背包"
shot aiming
