# What happens behind an open page is told on it: some of the water is gone, and the plan is made again.
shop merchant
add soil
add raw_water
add raw_water
set items.26.state {"fertility": 80, "water": 0}
set next_uid 40
set items.39 {"uid": 39, "kind": "crop", "inventory": "container_26", "x": 0, "y": 0, "quantity": 1, "rotated": false, "inner": "", "state": {"species": "leaf", "progress": 1, "required": 2, "harvests": 0}}
tap StoreInventory[7,3]
tap SoilBulkManage
tap BulkWaterAll
see "本次用污水2.00 L"
set items.27 null
tap BulkWaterConfirm
see "土槽或存水已变化，请重新确认。"
see "本次用污水1.00 L"
shot water_planned_again
tap BulkWaterConfirm
state items.26.state.water == 24
back

# A chosen portion is gone: the player lets go of it, and hands over the other.
tap OrganizeShop
tap OpenBulkTransfer
tap BulkTransferSelect4
tap BulkTransferSelect5
set items.4 null
tap BulkTransferConfirm
see "所选物品已变化，或包含留用物资。"
tap BulkTransferSelect4
no BulkTransferSelect4
see "可转移1份 · 0份留在原处"
tap BulkTransferConfirm
state items.5.inventory == "container_1"

# The page of a thing tells how much there is of it now, and closes with the last.
tap StoreInventory[5,3]
see "当前数量 4"
set items.24.quantity 3
wait 0.1
see "当前数量 3"
set items.24 null
wait 0.1
no ObjectPopup

# What was to be thrown away lies elsewhere by now.
add small_gold_bar
wait 0.1
tap StoreInventory[6,0]
tap DiscardItem
set items.40 {"x":0,"y":9}
tap "确认丢弃"
see "物品已变化，请重新查看后再丢弃。"
state items.40.kind == "small_gold_bar"

# A customer walks in while the player reads: he waits until the page is closed.
back
hold ShutterLever 0.9
wait 1.5
tap StoreInventory[0,2]
wait 3
no CustomerDialogue
shot still_reading
back
until CustomerDialogue
