# Whoever would walk to the lake or into the wood for nothing reads it before he pays for the way.
shop fisher
set survival.stamina 20
tap ShutterExplore
tap "不装配"
tap MapLocate
tap "湖湾渔站"
wait 0.5
tap Travel_fishing_station
see "到了只剩7体力，抛一竿要10。带上口粮才能钓鱼。"
shot for_nothing_lake
back
set survival {"stamina": 100, "health": 10}
tap MapLocate
tap "林缘猎场"
wait 0.5
tap Travel_hunting_woods
see "伤势过重，到了林中也走不动，先回店休息。"
back
set survival.health 100
set inventories.shop.hunting_day {"day": 1, "distance": 90.0, "used": 1, "slots": [{"at": 80.0, "animal": "rabbit"}]}
tap Travel_hunting_woods
see "今天的猎物都遇过了，明天再来。"
shot for_nothing_wood
back
back

# A float doesn't go along unpaid with the rod that he sells.
add fishing_cork
tap StoreInventory[6,2]
tap TackleSlot_1
tap Fit_cork
tap BaitSlot
tap "取回鱼饵"
back
set phase "open"
set customers.0.contact "linlan"
set customers.0 {"demand": {"tool": 2}, "offers": []}
wait 2
tap CustomerDialogue
wait 2
tap CustomerDialogue
wait 2
drag StoreInventory[6,2] CounterSaleTray
see "请先卸下鱼竿上的配件。"
tap StoreInventory[6,2]
tap TackleSlot_1
tap "卸下"
back
drag StoreInventory[6,2] CounterSaleTray
see "已摆上桌"
