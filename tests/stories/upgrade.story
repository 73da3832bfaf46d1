# A crate gets more room, paid in wood and scrap, and opens to show it.
shop merchant
add wood 5
add wood 3
add scrap 4
tap StoreInventory[0,0]
tap ContainerManage
tap ContainerUpgrade
see "储物箱 · Lv.1 → Lv.2"
see "内部格子 4×4 → 4×6"
see "4 / 5"
see "可用材料不足，请按清单准备。"
add scrap 2
tap CancelUpgrade
tap ContainerManage
tap ContainerUpgrade
shot upgrade
tap ConfirmUpgrade
see "储物箱 Lv.2"
see "设施升级成功，已按新等级生效。 · Lv.2"
state items.1.state.facility_level == 2
shot upgraded
