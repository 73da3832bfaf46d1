# Workers of the scrap station bring home what they find, and sealed boxes among it. A box keeps what it holds
# until there is room for it.
shop merchant
set cash 6400
tap Telephone
tap "工厂管理"
tap "支付6000，接手产业园"
tap "原料"
shot raw
swipe Factory_ranch 0 -200
wait 1
shot raw_below
tap Factory_scrap_station
shot scrap_offer
tap "设立废品站"
see "雇佣人数 0 / 3"
see "未出工 · 无费用"
tap TargetMore
until "雇佣人数 1 / 3"
see "已安排出工"
see "今晚回收 12件"
shot one_worker
tap "暂停出工"
until "待命"
tap "恢复出工"
until "已安排出工"
tap PopupClose
wait 1
tap ShutterRest
tap "关灯休息"
until "罐头厂昨夜没有产出：共享厂库原料不足，按现有材料减产。"
see "工厂昨夜花了115，你手里还剩285现金。"
state cash == 285
state morning_report.4 == "废品站出工1人，回收12件，工资100；无维护费。"
wait 1

add salvage_box 1 factory_warehouse
tap Telephone
tap "工厂管理"
tap "共享厂库"
shot haul
