# What he keeps isn't touched, be it bait on the rod or his meal. He isn't told that he has none.
shop fisher
add fishing_cork
tap StoreInventory[6,2]
tap BaitSlot
tap "取回鱼饵"
back
tap StoreInventory[2,0]
tap Grid_container_2[0,0]
tap KeepItem
see "已留用 · 不出售，不动用"
back
set items.16.state.locked true
tap StoreInventory[6,2]
see "手边的鱼饵已留用，在店里取消留用就能装竿。"
tap TackleSlot_1
see "软木浮漂 · 已留用"
back
back
tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
back
back
add biscuit 1 bag
set items.17.state.locked true
set exploration.location "fishing_station"
tap StationStartFishing
see "鱼饵留用着"
tap FishingBackpack
tap FishingExitEntry
tap StationBackpack

# Nor does he drink out there, whatever his bottle promises.
add water 1 bag
tap CombatBackpackGrid[3,0]
see "水要回店再喝，在外面靠口粮补体力。"
shot untouched_water
back
tap "口粮"
see "带着的食物已留用，在店里取消留用才能吃。"
