# Who comes for what he booked, on the day on which it was called off, isn't said to have got it.
shop merchant
set day 7
set weekly.bills []
set phase "open"
wait 3
tap 20,40
tap TradeCounter
tap "帮忙备货"
see "可继续本次交易。"
wait 5

set day 10
set phase "open"
wait 5
tap 20,40
wait 1
see "还需"
tap DeskBook
tap BookTab2
tap BookSmallOrders
tap GiveUp_ahe
tap AbandonBooking
wait 1
back
back
wait 1
see "这次预约已取消"
tap TradeCounter
see "这次预约已经取消了。"
