# Who has much to sell taps it onto the counter.
shop merchant
hold ShutterLever 0.9
wait 4
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue

tap CounterNegotiate
tap QuickSaleMode
see "点选出售中"
tap StoreInventory[6,0]
tap StoreInventory[6,0]
tap StoreInventory[6,1]
state basket == {"4": 1, "8": 1}
tap StoreInventory[0,0]
see Window_container_1
see "已打开容器，可继续点选里面的物品上柜台。"
shot quick_sale
tap CloseWindow
tap CounterNegotiate
no "点选出售中"
see "整单讲价"
