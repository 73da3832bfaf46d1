# A worn machete on a new repair bench. The work goes on when the window is closed.
shop merchant
add repair_bench
add machete
set items.27.state {"durability": 40}
add scrap 5
tap StoreInventory[7,3]
see "维修台 · Lv.1"
see "拖入武器，点击材料查看名称。"
shot mending_empty
drag StoreInventory[5,4] RepairEquipment
see "左侧只能放武器或护甲。"
drag StoreInventory[9,3] RepairEquipment
see "还缺：零件 ×3"
shot mending_missing
drag StoreInventory[5,4] Material_scrap
see "材料齐备 · 耐久 40 → 100"
shot mending_ready
tap Material_scrap
see "零件：需要 3，已放 5，还缺 0。"
tap "维修"
tap CloseWindow
wait 1
see "装备维修完成，恢复值与费用已结算。"
state items.27.state.durability == 100
state items.28.quantity == 2
tap StoreInventory[7,3]
see "装备已经完好，不需要消耗零件。"

# It is carried out again. A spear is too long for the bench, and goes in turned.
drag RepairTarget StoreInventory[0,7]
state items.27.inventory == "shop"
add wood_spear
set items.29.state {"durability": 90}
drag StoreInventory[9,3] RepairEquipment
state items.29.rotated == true
see "还缺：木料 ×1"
shot mending_spear
drag StoreInventory[0,7] RepairEquipment
tap RepairPiece
shot mending_choice
tap "削尖木矛"
see "还缺：木料 ×1"
