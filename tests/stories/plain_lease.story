# The end of the lease covers the column, and leads into the menu.
plain
set day 7
set weekly {"deadline":14,"bills":[{"amount":500,"deferred":true,"due":7,"fee":50,"paid":0,"security":0}]}
set day 14

# Whoever searches so late that the shop can't open any more reads that first.
set minute 1275
tap Forage
see "之后天色已晚，今天不能再开店。"
tap "先不去"
state minute == 1275
set minute 420

# Nor does he close before he has read who could still buy, also when all customers have been served.
tap OpenShop
set customers []
tap CloseShop
see "今晚须结清的租金还差900。"
see "还能找罗老板收货。"
tap "仍要关店"
tap EndDay
see "租约将终止，本局经营结束。"
no "进入下一天"
tap "确认休息"
wait 3
see "租约终止"
shot plain_lease_ended
restart
see "租约终止"
tap "开一家新店"
see "以前，你靠什么吃饭？"
