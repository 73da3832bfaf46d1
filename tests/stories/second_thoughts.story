# The player changes his mind half-way, and taps fast. Nothing moves under his finger: both taps are for the water.
shop merchant
set phase "open"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set customers.0 {"budget": 500, "demand": {"food": 4, "water": 3}}
set cash 100
drag StoreInventory[7,1] TradeCounter
drag StoreInventory[8,1] TradeCounter
drag StoreInventory[9,1] TradeCounter
drag StoreInventory[9,2] TradeCounter
tap CounterNegotiate
tap OfferMore
tap OfferMore
tap OfferMore
tap OfferMore
tap 322,440
state basket == {"10":1,"11":1,"18":1}
tap CounterNegotiate
tap OfferMore
tap OfferMore
tap OfferMore
tap OfferMore
tap SubmitCustomerOffer
see "接受总价"
shot proposal
tap 322,440
see "作废，还能再谈 2 次。"
tap 322,440
state basket == {"11":1,"18":1}
shot nothing_of_it
tap 422,440
state basket == {"11":1,"18":1,"9":1}
tap PopupClose
state basket == {}

# A bottle of water is half bought when he looks at the customer's card instead. It lies on the counter until it is given
# back, or carried on.
drag TableUnit_2 StoreInventory[3,6]
see "购买商品"
tap 250,120
see "关系"
tap PopupClose
no TableUnit_2
see CounterSaleSlot_0
shot half_bought
tap CounterSaleSlot_0
see TableUnit_2
state basket == {}
drag TableUnit_2 StoreInventory[3,6]
tap 250,120
tap PopupClose
drag CounterSaleSlot_0 StoreInventory[7,6]
tap CustomerConfirm
state items.26.kind == "raw_water"
state items.26.x == 7
state cash == 95

# He taps through the words faster than they end. What the customer has brought lies behind them, and stays closed
# until he means it.
set customers.0.social {"greeted": true, "speech": ["慢慢看。", "不急。"], "speech_index": 0}
tap 126,250
tap 126,250
tap 126,250
tap 126,250
no CustomerDialogue
tap 126,250
tap 126,250
no "客人报价"
wait 0.4
tap 126,250
see "客人报价"
