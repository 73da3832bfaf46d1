# The floor is tidied, and the box keeps what it has.
shop merchant
drag StoreInventory[5,3] StoreInventory[8,9]
tap OrganizeShop
shot organize
tap OrganizeFloorOnly
no ObjectPopup
see "地面已整理，箱内物品保持原位。"
state items.24.y < 9
wait 4
no "地面已整理"

# All the food goes into the crate, but for one portion.
tap OrganizeShop
tap OpenBulkTransfer
see "请先选择物品。"
tap BulkTransferCategory
shot bulk_transfer_categories
tap "食物"
tap BulkTransferSelectVisible
tap BulkTransferSelect4
see "可转移11份 · 0份留在原处"
shot bulk_transfer
tap BulkTransferConfirm
see "已转移11份"
state items.4.inventory == "shop"
state items.5.inventory == "container_1"

# Another source forgets the choice.
tap OrganizeShop
tap OpenBulkTransfer
tap BulkTransferSelectVisible
no "请先选择物品。"
tap BulkTransferSource
tap "储物箱"
see "请先选择物品。"
