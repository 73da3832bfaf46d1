# A rod is opened by a tap: bait and tackle go on it, and it says what they bring.
shop fisher
add fishing_cork
add fishing_long_float
add fishing_bait_redworm 5
tap StoreInventory[6,2]
see "当前绿条总长度 10.8%"
see "当前稀有鱼遇见率 5.0% · 蚯蚓饵"
shot rod
tap TackleSlot_1
shot rod_tackle
tap Fit_cork
see "当前绿条总长度 12.0%"
see "余20次"
tap TackleSlot_2
tap Fit_long_float
see "放入强化格 2"
back
tap BaitSlot
see "稀有鱼遇见率 7.3%"
shot rod_bait
back
disk full
drag Bait_fishing_bait_redworm BaitSlot
see "存储空间不足"
see "蚯蚓饵"
disk free
drag Bait_fishing_bait_redworm BaitSlot
see "当前稀有鱼遇见率 7.3% · 红虫饵"
state items.19.kind == "fishing_bait"
state items.19.quantity == 10
state items.19.inventory == "container_2"
shot rod_fitted

# Tackle that is taken off again lies in no box: he reads how he finds it.
tap TackleSlot_1
tap RemoveTackle
see "配件已收好，点空强化格可再装上。"
shot rod_tackle_off
tap TackleSlot_1
see "软木浮漂 ×1"
back
back
no RodEquipmentView
tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
see "鱼竿已装备。"
state items.14.inventory == "container_2"
shot rods
