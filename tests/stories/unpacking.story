# A plan that the shop knows can only be sold; another is learned, and used up.
shop merchant
add bp_cage 2
add bp_brewery
add mystery_parcel
add equipment_cabinet
add stove 1 equipment_cabinet
wait 0.1
tap StoreInventory[7,3]
see "已学会 · 可出售"
tap PopupClose
tap StoreInventory[9,3]
see "1级工作台"
shot plan
tap LearnBlueprint
see "已学习，工作台中可以选择这张图纸。"
see "酿造台 · 工作台 1 级"
shot plans_learnt
state items.28 == null
tap PopupClose

# A parcel keeps what finds no room, and is opened.
tap StoreInventory[5,4]
shot parcel
tap OpenParcel
see "已领取"
state items.29 == null

# What was put away works again on the floor.
tap StoreInventory[7,4]
tap Grid_container_30[0,0]
see "已收纳，放回店内地面后使用。"
shot put_away
tap PutBackDevice
state items.31.inventory == "shop"
