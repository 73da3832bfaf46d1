# The day before the rent 罗老板 comes after the last customer, and buys whatever is laid out for him.
shop merchant
set day 6
tap WeeklyRentNotice
tap CallMerchant
see "先开门接待完今天的顾客，罗老板会最后来收货。"
tap LeaveLandlord
add pistol
set items.26.state {"loaded": 6}
add scrap 2
set phase "open"
set customers.4 null
set customers.3 null
set customers.2 null
set customers.1 null
until CustomerDialogue
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 0.5
see "下一位是罗老板"
shot last_customer_before_the_buyer

# Whoever closes now would miss him, and reads that first.
hold ShutterLever 0.9
see "罗老板今天还要来收货。"
shot buyer_would_be_missed
state phase == "open"
tap CustomerBell
until "有要出的货，直接拿给我。" 20
no "今天的客人都招呼完了"
wait 3
shot buyer_greets
tap CustomerDialogue
see "八折收货 · 资金充足"
see "把商品摆在桌上 · 点「货单」"
shot buyer_at_the_counter

# Seven kinds of goods are tapped onto his list. Six of them find room on the counter.
tap CounterNegotiate
see "还没选货。"
see "距缴清租金还差 0"
wait 0.5
shot empty_invoice_of_the_buyer
tap "继续选货"
see "点选出售中"
tap StoreInventory[6,0]
see "已放入收货单。可继续选货"
tap StoreInventory[6,1]
tap StoreInventory[9,1]
tap StoreInventory[5,3]
tap StoreInventory[6,3]
tap StoreInventory[7,3]
see "八折 · 6种 / 6份"
tap StoreInventory[9,3]
see "桌上展示前6种"
see "八折 · 7种 / 7份"
shot seven_kinds_for_the_buyer
tap CounterNegotiate
no "点选出售中"
see "已选7种，桌上展示前6种；本单包含全部已选货物。"
see "本次收入 647 · 成交后现金 2247"
wait 4
shot invoice_of_the_buyer

# All four meals, none, and then they are off the list. What lies in the shop is as it was.
tap All
see "已选 4 / 4 · 小计 400"
tap Less
tap Less
see "已选 2 / 4 · 小计 200"
tap Remove
no "谷物口粮"
see "本次收入 547"
tap ClearSale
see "还没选货。"
tap PopupClose
see "八折收货 · 资金充足"
state items.4.quantity == 1

# A pistol goes with what is loaded. He names the sum, and stays for more.
tap StoreInventory[7,3]
tap SellItem
tap PopupClose
wait 5
shot pistol_for_the_buyer
tap CounterNegotiate
see "底价 498 → 收购单价 398"
see "随武器弹药 6 发已计入报价"
wait 0.5
shot invoice_of_a_pistol
tap ConfirmSale
state cash == 1998
hear transaction_coin
state items.26 == null
until "398给你，你点点。"
shot buyer_pays
wait 4
tap CustomerDialogue

# A stove goes with its water and fuel, and he pays nothing for these.
add stove
set items.28.state {"tank_ml": 1000, "burn_units": 3}
drag StoreInventory[7,3] TradeCounter
tap CounterNegotiate
see "存水存料一并带走，不另计价。"
wait 0.5
shot invoice_of_a_stove
tap ClearSale
tap PopupClose

# He also takes the bag, without which nobody goes out.
drag StoreInventory[2,0] TradeCounter
tap CounterNegotiate
see "这是店里最后一个背包，没有背包不能外出。"
wait 0.5
shot invoice_of_the_last_bag
tap ClearSale
tap PopupClose

# What is carried to him lies where it was let go, and comes back with a tap.
drag StoreInventory[5,3] 300,285
see "八折 · 1种 / 1份"
tap OrganizeShop
tap OrganizeFloorOnly
see "这笔交易还没处理完，成交或取消后再继续吧。"
tap PopupClose
tap 300,285
see "八折收货 · 资金充足"
drag StoreInventory[5,3] 300,285

# The lever only sends him away, and what was on his list stays here. He can be called back by telephone.
hold ShutterLever 0.9
until "我先挪开。"
until "再拉一次就打烊。"
wait 6
see "今日已接待完"
no "货单"
state phase == "open"
state items.24.quantity == 4
wait 1
tap Telephone
tap PhoneRelations
tap RelationshipLease
wait 3
see "目前没有欠款。提前一天会有收购商来收货。"
shot buyer_can_be_called
tap "找罗老板卖货"
until "有要出的货，直接拿给我。" 20
wait 3
tap CustomerDialogue
see "八折收货 · 资金充足"

# The bell sends him off, and the day ends as always.
tap CustomerBell
wait 2
no "货单"
see "今日已接待完"
hold ShutterLever 0.9
wait 3
state phase == "evening"
