# A fish that is shown brings somebody who buys it. It is taken back from the sign: the tank, where another one swims,
# stays closed until the shop has closed.
shop fisher
tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
back
back
set exploration.location "fishing_station"
catch crucian 300
tap RouteReturn
tap "回家"
tap "是"
tap SkipJourney
until ShutterExplore
tap StoreInventory[0,0]
tap Grid_container_1[0,0]
tap TransferItem
tap "宣传招牌"
set day 2
set phase "open"
set customers.0.contact "stall_bai"
until CustomerDialogue
wait 3
tap 20,40
wait 3
tap 20,40
tap TradeCounter
see "鲜鱼 · 1份"
tap "挑出指定商品"
see "这是招牌展示品，请先取回店内库存，再选择出售。"
shot shown_fish
