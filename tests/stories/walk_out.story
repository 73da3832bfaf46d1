# Lin Lan is impatient. Asked for a fortune, she leaves, and the next one comes.
shop merchant
set phase "open"
set customers.0.contact "linlan"
set customers.0 {"budget": 3000, "demand": {"food": 3}}
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0, "temper": "impatient"}
drag StoreInventory[9,1] TradeCounter
tap CounterNegotiate
tap NegotiationAmount
type 900
tap SubmitCustomerOffer
no "整单讲价"
see "报价太离谱，伤了关系和信誉。"
shot walk_out
state basket == {}
wait 3
tap 240,600
wait 6
state customer_index == 1
