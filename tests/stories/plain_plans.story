# What is ordered comes to the counter, from where one tap puts it on the floor. Without that the shop stays closed.
plain
set day 3
set cash 600
see "订购炉灶 · 560"
find Order_stove
tap Order_stove
see "小炉灶 · 合计 560 现金"
shot plain_order
tap "确认付款订购"
see "设备已订购，第4天送到柜台。"
state cash == 40
tap Rest
tap "确认休息"
see "订的1件物品到了"
tap "知道了"
tap OpenShop
see "先点「放进店里」"
tap TakeParcels
no TakeParcels
see "到货已经放进店里。"
tap OpenShop
see "营业中"
find CloseShop
tap CloseShop
see "还有3位客人待接待。"
tap "仍要关店"
see "晚间"

# The rent is put off before anybody rests.
set day 7
set cash 100
see "今天交租 · 500"
tap Rest
see "先点「付租金」或「租金宽限一周」"
tap DeferRent
see "延期到第 14 天"
see "第14天结束仍未结清全部租金，将终止租约"
shot plain_rent
tap "同意延期一周"
see "租金延期一周。"
tap Development
find PlansText
see "当前店铺没有进一步扩建"
shot plain_development
find Equipment
tap Equipment
find PlansText
no "酿造台"
shot plain_equipment
find Radio
tap Radio
find PlansText
see "燃料 0 / 2"
shot plain_radio

# What a regular has got is no longer asked for.
set relationships.order {"contact": "ahe", "kind": "water", "quantity": 2, "payout": 14, "issued_day": 7, "due_day": 9, "status": "open"}
find Relationships
tap Relationships
see "阿禾的订单：食用水 × 2"
tap "返回店铺"
set relationships.order.status "delivered"
tap Relationships
see "暂时没有熟客订单。"
