# A chain of the player's own making: corn becomes feed, feed meat, and meat cans, which stand in the shop in the
# morning.
shop merchant
set cash 14000
tap Telephone
tap "工厂管理"
tap "支付6000，接手产业园"
tap "原料"
tap Factory_grain_farm
shot before_it_is_built
tap "支付1600，建设粮食农场"
tap TargetAmount
tap TargetCount
type 1
tap "确认"
until "每日产量 1份"
tap "‹ 工厂管理"
tap Factory_ranch
tap BuildFactory
see "供料：饲料厂（未建） → 养殖场"
tap "‹ 工厂管理"
tap "加工"
tap Factory_feed_mill
tap BuildFactory
see "1 / 6份"
see "供料：粮食农场 → 饲料厂"

# Whoever taps fast is not left behind.
tap TargetLess
tap TargetLess
tap TargetLess
tap TargetLess
tap TargetLess
until "日产10份（1批）"
tap "‹ 工厂管理"
tap Factory_cannery
see "今晚 8罐"
see "可用量已计入今晚上游生产与其他工厂消耗。"
tap AutoDelivery
until "成品自动送店已开启"
shot chain
tap PopupClose
wait 1
tap ShutterRest
tap "关灯休息"
until "工厂包裹已送达8件物资。" 20
state cash == 2434
shot morning
tap Telephone
tap "工厂管理"
shot park
