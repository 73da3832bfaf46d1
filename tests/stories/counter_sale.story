# Goods are laid out for the first customer, taken back with a tap, moved about, and sold.
shop merchant
hold ShutterLever 0.9
wait 4
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
see "待接待 1 位"
see "商品摆上来卖"

drag StoreInventory[6,0] 240,285
drag StoreInventory[7,0] 240,285
see "×2"
drag StoreInventory[6,1] 340,100
state basket == {"4": 1, "5": 1, "8": 1}
state items.4.quantity == 1
shot counter_goods_for_sale
tap CounterSaleSlot_0
state basket == {"5": 1, "8": 1}
drag StoreInventory[6,0] 380,285
drag CounterSaleSlot_1 300,285
shot counter_goods_moved

tap CounterNegotiate
disk full
tap QuickSaleAtInvoicePrice
see "本次操作未保存，结果未提交。"
state cash == 1600
disk free
tap QuickSaleAtInvoicePrice
state basket == {}
state items.8 == null
state cash > 1600
hear transaction_coin
see "成交，结果已保存。"
no CounterSaleSlot_0
wait 0.2
shot counter_sold
restart
tap ContinueShop
state items.8 == null

# Among the customer's own goods they get to him as well. Of what is kept he gets nothing, and the player reads why.
wait 3
tap 20,40
drag StoreInventory[8,0] 172,250
see CounterSaleSlot_0
set items.9.state {"locked": true}
drag StoreInventory[7,1] 172,250
see "这件物品或所在容器已留用，不能出售。"
shot counter_refuses
