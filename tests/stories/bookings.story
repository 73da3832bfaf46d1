# From the second week on somebody asks for goods to fetch some days later. Ahe needs household goods.
shop merchant
set day 7
set weekly.bills []
set phase "open"
state customers.0.contact == "ahe"
wait 3
see "生活用品类6份"
shot asks
tap 20,40
tap TradeCounter
see "3天后过来买"
shot booking_offer
tap "帮忙备货"
see "可继续本次交易。"
state inventories.shop.small_orders.active.0.due == 10

# He also wants baked potatoes, and will be back for them on the day after: today he has had enough to eat.
wait 5
set customers.0.demand.food 0
tap TradeCounter
see "烤土豆 · 2份"
see "这类商品今天已买够，不再买了。"
tap "约三天后再来"
state relationships.visits.ahe.due == 11
wait 3
see "第10天我只取订好的货，这个第11天来买。"
shot comes_twice
tap 20,40

# The notebook knows what is missing.
tap DeskBook
tap BookTab2
see "熟客订单 · 1"
tap "采购预约 · 1"
see "第10天来买 · 3天后"
see "现货 0 / 6份"
shot in_the_notebook
tap "‹ 关系"
see "采购预约 · 1"
back

# On the day he comes first, and for the booking alone.
add soap 4
add towel 1 crate
add towel 1 crate
add towel 1 crate
set day 10
set phase "open"
state customers.0.bulk_order == "small_7_ahe"
state customers.0.request == {}
wait 3
shot has_come
tap 20,40
see "还需 生活用品类6份"
drag StoreInventory[0,3] TradeCounter
wait 2.2
see "生活用品类"
shot wrong_goods
wait 2
drag StoreInventory[7,3] TradeCounter
wait 1
see "还需 生活用品类2份"
state cash == 1680
hear transaction_coin
shot a_part_of_it
wait 3
tap 20,40

# In between the game is closed. What is missing is chosen in a list, and the premium is for all of it.
restart
tap ContinueShop
wait 1
tap TradeCounter
see "还需 生活用品类2份"
shot visit
tap "多选货物"
tap "□ 毛巾"
see "本次收购1份"
tap "□ 毛巾"
see "本次收购2份"
tap "□ 毛巾"
see "本次收购2份"
shot chosen
tap "确认成交"
see "成交，结果已保存。"
see "约好的货已买齐"
state cash == 1743
hear transaction_coin
state inventories.shop.small_orders.completed == 1
wait 5
shot complete
tap 20,40
tap TradeCounter
see "约好的这批货已经买好了。"
back
hold ShutterLever 0.9
see "位客人待接待。"
hold ShutterLever 0.9
until ShutterRest
tap ShutterRest
tap "关灯休息"
wait 12
state day == 11
state customers.0.request.origin == "visit"
