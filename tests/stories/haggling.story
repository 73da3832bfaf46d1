# Water and biscuits for 老周. He is asked for more than the marked price, names his own, and pays it.
shop merchant
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set customers.0 {"budget": 500, "demand": {"food": 4, "water": 2}, "offers": []}
set cash 100
tap TradeCounter
see "水类 · 2份"
shot customer_card
tap PopupClose

drag StoreInventory[7,1] TradeCounter
drag StoreInventory[8,1] TradeCounter
drag StoreInventory[9,1] TradeCounter
tap CounterNegotiate
see "整单讲价"
see "再加？"
see "●●●"
tap OfferMore
tap OfferMore
tap OfferMore
tap OfferMore
tap SubmitCustomerOffer
see "●●○"
see "接受总价"
shot counter_offer
# The marked price rests: he himself offers more.
hold QuickSaleAtInvoicePrice 1
see "点「接受总价」。"
tap "返回"
see "点「讲价」接受。"
shot counter_offer_stands
tap CustomerConfirm
state cash == 100
tap CustomerNegotiate
tap AcceptCustomerCounter
see "讲价调整"
until "好，我说的数，我认。"
shot agreed
# A tap on his words doesn't turn the page.
tap CustomerDialogue
see "确认出售"

# He has said it; at the counter he doesn't say it again.
tap "返回"
no CustomerDialogue
tap CounterNegotiate
see "总价已经谈好。"
no "接受总价"
tap QuickSaleAtInvoicePrice
see CustomerDialogue
state cash > 200
state basket == {}
shot sold
restart
tap ContinueShop
state cash > 200
