# Old Zhou takes goods for goods. What lies on the counter is part of it from the start.
shop merchant
set day 3
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set customers.0 {"demand": {"food": 4, "household": 4}, "budget": 30, "request": {}}
set customers.0.offers [{"id": "battery", "kind": "battery", "quantity": 9, "price": 8, "state": {}}]
set cash 20
add soap 3
drag StoreInventory[7,3] TradeCounter
tap TradeCounter
tap "以物换物"
see "我方 · 1件 ✓"
see "客人付你 20"
shot barter

# The player makes up for what his goods don't cover, as far as he can.
tap ExchangeTake
tap ExchangePlus_battery
tap ExchangePlus_battery
tap ExchangePlus_battery
see "你补 4"
tap ExchangePlus_battery
tap ExchangePlus_battery
tap ExchangePlus_battery
see "你的现金不够补差价。"
shot barter_short_of_cash
tap ExchangeMinus_battery
tap ConfirmExchange
no "以物换物"
state cash == 0
state customers.0.budget == 50
state customers.0.offers.0.quantity == 4
state items.26.quantity == 2
wait 3
tap 20,40

# A packet of biscuits is worth more than he has: he is let off the rest.
tap TradeCounter
tap "以物换物"
tap ExchangePlus_11
see "还差 11"
tap ConfirmExchange
see "以物换物"
shot barter_let_off
tap AcceptExchangeShortfall
state items.11 == null
state cash == 50
state customers.0.budget == 0

# Who has been helped enough for one day thinks no better of the shop for more.
set relationships.contacts.laozhou.help_value 30
wait 3
tap 20,40
tap TradeCounter
tap "以物换物"
tap ExchangePlus_12
see "接受则让利，今天不再加好感与声望。"
