# A litter for which there is no place anywhere waits in its cage, and nobody rests before it has a home.
shop merchant
add cage
set inventories.shop.size [10,5]
add scrap
add scrap
add scrap
add scrap
add rat 1 cage
set items.31.state {"sex": "female", "age": 4, "life_age": 4, "growth": 4, "weight_g": 420, "traits": [], "pregnant": true, "pregnancy": 2, "litter_count": 2, "breeding_seed": 9}
add rat 5 cage
set items.26.state.feed_kcal 9000
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。" 10
wait 4
tap ShutterRest
see "未能休息：鼠笼 #26 还有2只幼鼠待安置。"
shot no_rest
see "待安置幼鼠 · 2只"
tap PendingPups
shot nursery
tap Grid_nursery_26[0,0]
see "交给收购者 · 3"
shot pup_without_place
tap RecoverPendingAnimal
see "将这只幼鼠交给收购者，获得3现金。"
tap ConfirmPendingRecovery
state cash == 1603

# A change of mind, then the other one goes, too, and the night may come.
tap Grid_nursery_26[1,0]
tap RecoverPendingAnimal
tap CancelPendingRecovery
tap RecoverPendingAnimal
tap ConfirmPendingRecovery
state cash == 1606
no PendingPups
back
back
wait 0.5
tap ShutterRest
see "休息到明天？"
tap "继续整理"

# Who has died is cleared away, for nothing.
set items.32.state.dead true
tap StoreInventory[7,3]
tap Grid_container_26[2,0]
see "已死亡 · 请清理"
shot body
tap "清理遗体"
tap "确认清理"
state items.32 == null
state cash == 1606
see "住户 5 / 6 只"
