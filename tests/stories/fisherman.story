# The fisherman asks for a fish and leaves bait for it. Who brings it to him gets his own rod.
shop fisher
set relationships.contacts.fisher_han.score 40
tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
back
back
set day 5
set exploration.location "fishing_station"
catch crucian 300
catch spotted_scat 300
tap RouteReturn
tap "回家"
tap "是"
tap SkipJourney
until ShutterExplore
set phase "open"
set customers.0.contact "fisher_han"
until "替我留意一条金钱鱼"
wait 2
shot fisherman_asks
tap CustomerDialogue
until "三份特制饵"
wait 2
tap CustomerDialogue
until TableUnit_2
wait 2
shot fisherman_bait

# Two portions of bait are taken; the third still lies there after a restart.
disk full
drag TableUnit_2 StoreInventory[0,5]
tap CustomerConfirm
see "存储空间不足"
state inventories.shop.fishing_bond.bait_left == 3
disk free
tap CustomerConfirm
until CustomerDialogue
wait 3
tap CustomerDialogue
until TableUnit_2
drag TableUnit_2 StoreInventory[2,5]
tap CustomerConfirm
until CustomerDialogue
wait 3
tap CustomerDialogue
state inventories.shop.fishing_bond.bait_left == 1
state cash == 1100
restart
tap ContinueShop
until TableUnit_2
shot fisherman_bait_left
tap TradeCounter
see "金钱鱼 · 1份"
no "水类"
shot fisherman_card
back

# Any other fish he leaves to the shopkeeper.
tap StoreInventory[0,0]
tap Grid_container_1[0,0]
shot fisherman_fish
tap SellItem
see "这回想找的是金钱鱼，其他鱼先留着吧。"
shot fisherman_refuses
back
tap Grid_container_1[2,0]
see "金钱鱼"

# Nor can he put it into the tank now, where it would stay until the shop has closed.
tap TransferItem
see "宣传招牌"
no "家用鱼缸"
back
drag Grid_container_1[2,0] StoreInventory[6,0]
see "请先结束营业和柜台交易。"
tap Grid_container_1[2,0]
tap SellItem
wait 0.5
tap CounterNegotiate
wait 0.5
shot fisherman_sale
tap QuickSaleAtInvoicePrice
until "就是这条"
wait 4
shot fisherman_thanks
tap CustomerDialogue
until "老韩拿出一根鱼竿"
wait 1
shot fisherman_rod
tap 240,700
wait 1
shot fisherman_rod_offered
tap CloseWindow
drag TableUnit_2 StoreInventory[5,5]
see "归潮"
tap CustomerConfirm
wait 2
state inventories.shop.fishing_bond.rod_claimed == true
state inventories.shop.fishing_profile.estuary_capacity_unlocked == true
tap CustomerDialogue
wait 1
tap StoreInventory[5,5]
see "剧情专属 · 不可出售 · 不可丢弃"
shot fisherman_rod_taken
back
set phase "evening"
set day 6
tap ShutterExplore
tap "不装配"
tap MapLocate
see "芦苇浅湾"
see "沉船湾"
