# Put off on the seventh day, and paid between two rents: then the next one can be put off, too.
shop merchant
set day 7
set cash 100
tap ShutterRest
tap DeferRent
tap ConfirmDeferral
restart
tap ContinueShop
see "7天后须结清租金 · 1050"
set day 10
set cash 550
tap WeeklyRentNotice
no PayPart
tap PayAll
tap "确认付款"
state cash == 0
tap "先回店里"
set day 14
wait 0.5
tap ShutterRest
tap DeferRent
tap ConfirmDeferral

# On the last day one coin is missing. The night would end the lease; with the coin it pays the rent.
restart
tap ContinueShop
set day 21
set cash 1199
tap WeeklyRentNotice
tap PayPart
see "剩余待缴 1"
tap "确认付款"
restart
tap ContinueShop
tap ShutterRest
see "结束当天 · 经营失败"
tap CancelRest
set cash 1
wait 0.5
tap ShutterRest
tap "缴租并休息"
wait 8
see "第 22 天"
until "6天后交租 · 650" 20
state cash == 0
