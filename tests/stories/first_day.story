# A new shopkeeper does what glows: the lever, the customer, what he wants, the bell, the bed. Nothing else can be
# touched meanwhile.
shop merchant guided
wait 1
see "按住右边的拉杆，"
shot first_day_lever
tap 440,400
no CustomerBell
no ShutterExplore
see Telephone
state phase == "morning"
wait 0.5
shot first_day_hint
hold ShutterLever 0.9
until "刚开张？我买一份" 8
wait 2
see "听完客人的话。"
shot first_day_speech
# A tap anywhere is for him, on the card, too.
tap 300,432
until "点开客人" 2
wait 1
shot first_day_customer
# Who would rather buy first isn't sent away from his invoice.
drag TableUnit_0 60,700
until "选好的货先付钱买下" 2
shot first_day_purchase
tap PopupClose
wait 1
tap TradeCounter
wait 1
see "先关闭窗口"
shot first_day_card
tap PopupClose
wait 1
shot first_day_ration
tap StoreInventory[6,0]
wait 1
shot first_day_counter
tap SellItem
wait 1
shot first_day_invoice
# He may tap onto the counter what else he would sell, as the card says then.
tap PopupClose
drag StoreInventory[6,0] 172,250
until "点「议价」查看货单并成交。" 8
tap CounterNegotiate
tap QuickSaleMode
tap StoreInventory[8,1]
see CounterSaleSlot_1
shot first_day_tapping
tap CounterSaleSlot_1
tap CounterNegotiate
tap QuickSaleAtInvoicePrice
wait 2
state cash == 1725

# The bell still glows after a restart, and the card says nothing but what to do.
restart
tap ContinueShop
wait 1
no "已读取存档并恢复。"
wait 4
tap CustomerDialogue
until "点击柜台上的铃" 2
until "想买柜台上的货，先拖到下方库存。" 3
shot first_day_bell
# As long as he stands there, nothing is closed. What he buys more is no sale to somebody else.
tap StoreInventory[5,3]
wait 0.5
shot first_day_looking
tap PopupClose
drag TableUnit_0 StoreInventory[0,6]
tap Wholesale
tap CustomerConfirm
wait 3
tap 240,500
until "点击柜台上的铃" 2
no "想买柜台上的货"
until "客人还想买的，可以接着卖。" 4
drag StoreInventory[8,1] TradeCounter
until "点「议价」查看货单并成交。" 8
tap CounterNegotiate
tap SubmitCustomerOffer
until CustomerConfirm
# Once they have agreed, there is no price left to name.
restart
tap ContinueShop
until CounterNegotiate
tap CounterNegotiate
until "不用再报价了"
tap QuickSaleAtInvoicePrice
wait 3
tap 240,500
until "点击柜台上的铃" 2
tap CustomerBell
until "再卖我一份" 8
wait 2
tap 240,500
wait 1
see "照着刚才"
shot first_day_second
drag StoreInventory[7,0] 240,200
drag StoreInventory[7,1] 240,200
wait 5
tap CounterNegotiate
wait 1
shot first_day_haggling
tap OfferMore
tap OfferMore
tap OfferMore
tap OfferMore
tap OfferMore
tap SubmitCustomerOffer
wait 2
see "我出173，现在就数给你。"
shot first_day_answer
tap AcceptCustomerCounter
wait 1
tap CustomerConfirm
wait 2
state cash == 1839
tap 240,500
wait 5
see "今天先到这里。"
until "客人还想买的，可以接着卖。" 4
# The card stays off her face, his own goods and what he may still buy.
see StoreInventory[0,0]
tap 240,150
see "想买"
tap PopupClose
set customers.1 {"trade_role": "both", "offers": [{"id": "a", "kind": "rope", "quantity": 1, "price": 5, "state": {}}, {"id": "b", "kind": "feed", "quantity": 1, "price": 5, "state": {}}, {"id": "c", "kind": "soap", "quantity": 1, "price": 5, "state": {}}, {"id": "d", "kind": "wire", "quantity": 1, "price": 5, "state": {}}]}
until "先拖到下方库存。" 3
see TableUnit_0
see TableUnit_3
shot first_day_closing
hold ShutterLever 0.9
until ShutterRest 8
wait 3
shot first_day_bed
tap ShutterRest
tap ConfirmRest
until ShutterRest 12
wait 1
shot first_day_morning
# He goes out before he has read the news: there the next thing is explained.
tap ShutterExplore
tap "不装配"
until "第一次探索 · 1/7" 2
state inventories.shop.tutorial.step_id == "done"
shot first_day_over
