# A rat becomes meat, if the player wants it so, and not one that he keeps.
shop merchant
add cage
add boning_knife
add rat 1 cage
set items.28.state.locked true
wait 0.1
tap StoreInventory[7,3]
tap Grid_container_26[0,0]
see "已留用，取消留用后可宰杀。"
tap QuickUnlockAnimal
see "自动使用剔骨刀，宰杀前会确认。"
tap QuickButcher
see "预计获得 48 克肉"
tap CancelQuickDestruction
state items.28.kind == "rat"
tap QuickButcher
tap ConfirmQuickButcher
see "宰杀完成，肉已放入店铺。"
state items.28 == null
no ObjectPopup
