# Somebody buys for the camp's feast, and over the radio comes a caravan. Both find the counter.
shop merchant
set day 14
set long_term.delivered_days [7,10,14]
set inventories.shop.world_events {"events": [{"id": "world_4", "kind": "festival", "start": 15, "end": 16, "known": false, "source": "", "paid": 0}], "serial": 5, "next_start": 20}
set day 15
see "营地集会 · 剩余2天"
set weekly.bills []
set phase "open"
state customers.0.name == "营地集会采购员"
state customers.1.name == "商队 · 老周联络"
wait 3
shot festival_buyer_speaks
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
wait 0.5
shot festival
tap TradeCounter
see "营地集会采购员"
shot festival_buyer
tap PopupClose
wait 0.5
tap CustomerBell
wait 8
shot caravan_speaks
set customers.1.social {"greeted": true, "speech": [], "speech_index": 0}
wait 0.5
tap TradeCounter
see "商队 · 老周联络"
shot caravan
restart
tap ContinueShop
state customers.1.name == "商队 · 老周联络"
