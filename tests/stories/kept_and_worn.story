# A workbench that was kept is set free on its page, and what the player wears can be taken off again.
shop merchant
set items.3.state {"locked": true}
tap StoreInventory[4,0]
tap "取消留用"
see "工作台 · Lv.1"
back
add padded_coat
tap StoreInventory[7,3]
tap "穿上护甲"
state items.26.inventory == "worn"
back
tap PlayerStatus
tap HomeSlot_2
tap HomeUnequip
state items.26.inventory == "shop"
