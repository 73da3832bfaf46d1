# Whoever has too little money may have the goods for what he has.
shop merchant
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set customers.0 {"budget": 30, "demand": {"food": 4, "water": 3}}
set cash 100
drag StoreInventory[9,1] TradeCounter
tap CounterNegotiate
see "成交 55"
tap "返回"
see "这笔超出顾客预算了，少卖一些吧。"
shot over_budget
tap More
see "小计 110"
tap AcceptShortfall
state cash == 130
state customers.0.budget == 0
