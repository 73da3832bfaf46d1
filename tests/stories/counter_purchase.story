# What the first customer has brought is carried to where it shall lie, and paid for.
shop merchant
hold ShutterLever 0.9
wait 4
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
see "货物拖下来买"
shot counter_offers

drag TableUnit_2 StoreInventory[9,1]
see "这块位置已经有物品了。"
no "购买商品"
drag TableUnit_2 StoreInventory[7,5]
see "购买商品"
see Inspect_raw_water
state cash == 1600
tap CustomerConfirm
state items.26.kind == "raw_water"
state items.26.x == 7
state items.26.y == 5
state cash == 1595
hear transaction_coin
no TableUnit_2
wait 0.2
shot counter_bought
wait 2
tap CustomerDialogue

# Onto a crate: it goes into it.
drag TableUnit_0 StoreInventory[1,1]
tap CustomerConfirm
state items.27.inventory == "container_1"
wait 3
tap CustomerDialogue

# Who leaves before he has paid finds the same invoice behind "议价".
drag TableUnit_1 StoreInventory[8,5]
see CustomerConfirm
restart
tap ContinueShop
see "还没付钱 · 点「议价」"
tap CounterNegotiate
tap CustomerConfirm
state items.28.kind == "scrap"
wait 3
tap CustomerDialogue

# While something waits to be sold, nothing is bought.
drag StoreInventory[6,0] 240,285
drag TableUnit_1 StoreInventory[7,6]
see "柜台还有待售商品，请先确认出售或取消，再购买。"
state trade_mode == "sell"
