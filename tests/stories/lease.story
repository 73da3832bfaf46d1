# The rent was put off once. On its last day the cash doesn't cover it, and the night ends the lease.
shop merchant
set day 7
set weekly {"deadline":14,"bills":[{"amount":500,"deferred":true,"due":7,"fee":50,"paid":120,"security":0}]}
set day 14
set cash 1200
tap ShutterRest
see "结清租金后休息？"
see "还差现金 0"
see "缴租并休息"
tap CancelRest

set cash 120
tap ShutterRest
see "租金尚未结清"
see "还差现金 810"
shot last_day_for_the_rent
tap "结束当天 · 经营失败"
wait 1
no "租约终止"
shot the_shutter_comes_down
wait 1.5
see "租约终止"
see "未缴租金 930"
shot lease_ended
back
see "租约终止"
tap "查看租金账目"
see "第7天：本金500＋利息50－已付120"
see "第14天：本金500＋利息0－已付0"
shot bills
tap "查看租金账目"
no "第14天"

# The run stays as it ended.
restart
tap ContinueShop
see "租约终止"
back
see "租约终止"
tap "开一家新店"
no "租约终止"
see "以前，你靠什么吃饭？"

# It can still be closed for its points. The rent that is open costs none, and he is told so.
back
tap MyShops
tap ShopArchive_1
see "这家店不能再开门了，还可以结算换补给点。"
tap SettleSelectedShop
see "欠费 −0"
see "欠陆掌柜的不用补交，也不从价值里扣。"
shot closing_after_the_lease
