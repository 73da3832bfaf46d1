# The herd is fed in one go: whatever is open for it leaves the food on the floor in sight.
shop chicken_keeper
tap StoreInventory[6,0]
see "住户 2 / 3 只"
tap AnimalManage
drag StoreInventory[3,2] Device_feeder
see "3000 kcal"
tap Device_feeder
drag StoreInventory[4,2] Grid_feeder_4[0,0]
see "待投喂 5000 kcal"
shot evening_feeder

# What he leaves there feeds nobody yet, and he reads so.
back
see "投食器里有 5000 kcal 还没投喂。"
shot evening_unfed
tap Device_feeder
tap FeedConfirm
see "食槽 8000 kcal"
back
no "还没投喂"
tap egg_bin
drag StoreInventory[4,3] Grid_egg_bin_4[0,0]
back
see "10 枚"
