# Of the same goods he sells what lies about first, and what he has packed last; what he takes back is packed again.
shop merchant
add large_bag
add soap 3 large_bag
add soap 2
set phase "open"
set customers.0 {"demand": {"household": 5}, "budget": 500}
wait 3
tap 240,200
wait 3
tap 240,200
wait 3
tap 240,200
wait 2
drag StoreInventory[9,3] TradeCounter
wait 1
tap CounterNegotiate
tap More
state basket.28 == 2
tap More
state basket.27 == 1
tap Less
state basket.27 == null
back
wait 5

# Who sells a map says what is on it.
drag TableUnit_3 StoreInventory[5,6]
wait 1
tap "确认购买"
wait 2
see "旧餐馆"
shot map_bought
