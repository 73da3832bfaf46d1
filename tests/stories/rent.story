# On the seventh day the landlord comes as soon as the shop has opened. The rent is put off once.
shop merchant
set day 7
set cash 400
see "今天交租 · 500"
hold ShutterLever 0.9
until "陆掌柜 · 店铺租约"
shot rent_is_due
see "还差 100。"
tap PayAll
see "待缴 500"
tap "宽限一次 · 查看期限"
see "届时连下期费用合计 1050"
shot rent_put_off
tap "再想想"
tap "先回店里"
no "陆掌柜"

# He has been here, and doesn't come again; the bed leads to him.
set phase "evening"
wait 0.5
tap ShutterRest
see "还差 100。今天不再开门，可以宽限一次。"
tap DeferRent
tap "同意延期一周"
wait 3
see "这次容你一星期。"
shot rent_was_put_off
tap "先回店里"
wait 0.5
tap ShutterRest
see "第7天 → 第8天"
tap CancelRest

# A week later all of it is due. What there is can be paid at once, the rest before the night.
set day 14
set cash 300
hold ShutterLever 0.9
until "陆掌柜 · 店铺租约"
see "还差 750。"
shot last_day_of_the_rent
tap "先还旧欠 300"
see "剩余待缴 750"
shot paying_in_part
tap "确认付款"
state cash == 0
hear transaction_coin
see "待缴 750"
tap "先回店里"
set cash 1000
set phase "evening"
wait 0.5
tap WeeklyRentNotice
tap "支付全部 750"
tap "确认付款"
state cash == 250
hear transaction_coin
see "目前没有欠款。"
wait 2
shot rent_paid
tap LeaseGoals
tap "›"
back
see "陆掌柜"
back
no "陆掌柜"
tap WeeklyRentNotice
tap 240,850
no "陆掌柜"
shot lease_closed
wait 0.5
tap ShutterRest
see "第14天 → 第15天"
