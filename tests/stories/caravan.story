# The neighbourhood's radio is mended with what the shop can spare.
shop merchant
tap Telephone
tap PhoneShop
tap GoalRadio
see "第 7 天起才能交付此阶段。"
shot radio_to_come
set day 7
add scrap 5
add scrap 1
add fuel 2
tap "‹ 我的小卖部"
tap GoalRadio
see "零件 6 / 6"
shot radio_parts
tap DeliverRadioStage
state long_term.delivered_days == [7]
state cash == 1620
hear transaction_coin
see "站稳脚跟"
back
back

# Somebody buys for the camp's feast, and over the radio comes a caravan. Both find the counter,
# after somebody who asks for a booking.
set day 14
set long_term.delivered_days [7,10,14]
set inventories.shop.world_events {"events": [{"id": "world_4", "kind": "festival", "start": 15, "end": 16, "known": false, "source": "", "paid": 0}], "serial": 5, "next_start": 20}
set day 15
see "营地集会 · 剩余2天"
set weekly.bills []
set phase "open"
state customers.1.name == "营地集会采购员"
state customers.2.name == "商队 · 老周联络"
wait 3
tap 20,40
tap CustomerBell
wait 8
shot festival_buyer_speaks
set customers.1.social {"greeted": true, "speech": [], "speech_index": 0}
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
set customers.2.social {"greeted": true, "speech": [], "speech_index": 0}
wait 0.5
tap TradeCounter
see "商队 · 老周联络"
shot caravan
restart
tap ContinueShop
state customers.2.name == "商队 · 老周联络"
