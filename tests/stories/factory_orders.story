# Materials are put together and ordered; a parcel that is still on its way can be cancelled.
shop merchant
set cash 9000
tap Telephone
tap "工厂管理"
tap "支付6000，接手产业园"
tap "订购物资"
shot empty
tap Amount_feed
type 40
tap Amount_corn
type 40
find Amount_cloth
tap Amount_cloth
type 41
enter
see "一份订单请选择1到96件物资。"
shot too_much
tap "返回厂库"
tap "订购"
see "一份订单请选择1到96件物资。"
see "共120件"
tap "清空"
tap Amount_feed
type 5
see "共5件 · 原价合计30"
shot five_ordered
tap OrderBuy
see "已订购，明天送到厂库"
state cash == 2970
hear transaction_coin
tap "包裹1"
see "明天送达"
shot parcels
tap "内容5"
shot contents
tap "返回包裹"
tap "取消"
see "退回现金 30"
shot cancel
tap "确认取消"
see "包裹已取消"
see "没有在途包裹。"
state cash == 3000
hear transaction_coin
