# Old Zhou asks for small bottles of water. There are none, so he will be back in three days. What lay on the counter for
# him is put back, and doesn't keep him from that.
shop merchant
set day 3
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set relationships.contacts.laozhou.score 25
drag StoreInventory[6,1] TradeCounter
tap TradeCounter
tap "挑出指定商品"
see "店里暂时没有可出售的小瓶净水，可以约三天后再来。"
shot wish
add water_500ml 1 bag
tap "挑出指定商品"
see "客人要的货在背包里，先取出来吧。"
# Whoever would rather have him look at something else reads what that costs.
tap "改看别的商品"
see "客人不再要：小瓶净水 · 2份 · 加价30%"
shot something_else
tap "保留需求"
tap "约三天后再来"
state relationships.visits.laozhou.due == 6
state customers.0.request == {}
wait 3
see "到时只买，不带货来卖。"
shot will_be_back
tap 20,40
tap TradeCounter
no "约定固定采购"
tap "取消回访约定"
see "客人第6天不再来买：小瓶净水 ×2"
tap "保留约定"
tap PopupClose

# The day before, while what is ordered still comes in time, he is reminded.
set day 4
wait 1
tap ShutterRest
tap "关灯休息"
until "老周明天来买约好的小瓶净水 ×2。" 20
shot reminded

# He comes first that day, and gets them.
add water_500ml 3
set day 6
set phase "open"
state customers.0.contact == "laozhou"
wait 3
tap 20,40
tap TradeCounter
shot back_again
tap "取消回访约定"
see "这次约好的采购也作废。"
shot called_off
tap "保留约定"
tap "挑出指定商品"
see "出售商品"
shot picked
tap CustomerConfirm
state relationships.visits == {}
wait 3
tap 20,40

# Regular visits are for those who know the shop. They can be called off.
tap TradeCounter
see "水类 · 1份"
tap "约定固定采购"
state relationships.visits.laozhou.interval == 4
wait 5
shot regular
tap 20,40
tap TradeCounter
tap "取消回访约定"
state relationships.visits == {}
