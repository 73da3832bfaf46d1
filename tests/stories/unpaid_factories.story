# Nights with too little cash. What the page promises, what the record tells and what is gone are the same.
shop merchant
set cash 6010
tap Telephone
tap "工厂管理"
tap "支付6000，接手产业园"
add meat_medium 1 factory_warehouse
tap Factory_cannery
see "今晚 0罐"
see "维护费未缴清，今晚暂停生产。"
see "计划用1台 · 工人1名"
see "预计工资0"
see "今晚 15"
shot no_cash
tap PopupClose
wait 1
tap ShutterRest
tap "关灯休息"
until "工厂维护费15，已缴10，欠费5，设备暂停生产。" 20
see "工厂昨夜花了10，你手里还剩0现金。"
state cash == 0
shot owed
wait 9

# What is still owed is taken once the next night, however many factories there are: 5 + 135 + 122.
set cash 2300
tap Telephone
tap "工厂管理"
see "待付维护费 5"
tap Factory_cannery
see "每罐需肉料 100g"
see "上次结算：第1天，生产0罐。"
see "今晚 2罐"
see "预计工资120 · 设备维护15"
see "今晚 135"
swipe PopupScroll 0 -100
see "全园旧欠5今晚另扣，各厂合计只扣一次。"
shot old_debt
back
tap "原料"
tap Factory_orchard
tap "支付1800，建设果园"
see "无需外部原料"
see "今晚 122"
see "全园旧欠5今晚另扣，各厂合计只扣一次。"
shot old_debt_elsewhere
tap PopupClose
wait 1
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
until "工厂昨夜花了262（含旧欠5），你手里还剩238现金。"
state cash == 238
wait 9

# Enough for the machines, and not for who works at them: the record knows the reason, too.
add meat_medium 1 factory_warehouse
set cash 65
tap Telephone
tap "工厂管理"
tap "加工"
tap Factory_cannery
see "现金不足，无法支付本次生产工资。"
see "今晚 15"
tap PopupClose
wait 1
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
until "果园、罐头厂昨夜没有产出：现金不足，无法支付本次生产工资。"
see "工厂昨夜花了25，你手里还剩40现金。"
state cash == 40
shot nothing_made
wait 9
tap DeskBook
tap BookMorning
see "工厂维护费25，已缴25。"
shot record
back
back

# At the scrap station nobody goes out unpaid.
tap Telephone
tap "工厂管理"
tap "原料"
find Factory_scrap_station
tap Factory_scrap_station
tap "设立废品站"
tap TargetMore
until "雇佣人数 1 / 3"
see "今晚回收 0件"
see "待命"
shot nobody_goes_out

# All of them are paid before the rent, and the buyer's invoice counts that.
tap PopupClose
set day 6
set cash 500
set phase "open"
set customers []
until "直接拿给我" 12
wait 3
tap CustomerDialogue
tap CounterNegotiate
see "工厂今晚要花 357 · 距缴清租金还差 357"
shot rent_after_the_factories

# Without the factories he could pay tomorrow. The question before the night tells, while he can still stop them.
tap PopupClose
set phase "evening"
set cash 510
wait 3
tap ShutterRest
see "工厂今晚要花357，明天要交的500就差347了。"
shot rent_eaten_by_factories
tap CancelRest

# On the last day for an old rent, what was ordered for the factories can still be cancelled.
set day 14
set phase "evening"
set weekly {"deadline": 14, "bills": [{"amount": 500, "deferred": true, "due": 7, "fee": 50, "paid": 0, "security": 0}, {"amount": 500, "deferred": false, "due": 14, "fee": 0, "paid": 0, "security": 0}]}
set cash 1100
tap Telephone
tap "工厂管理"
tap ParkOrders
tap Amount_meat_medium
type 2
tap OrderBuy
tap PopupClose
tap WeeklyRentNotice
see "还差 90。今天不再开门，可以取消工厂订的货，或回收闲置设施凑钱。"
tap LeaveLandlord
tap Telephone
tap "工厂管理"
tap ParkWarehouse
tap OpenParcels
tap ParcelCancel
tap CancelParcel
state cash == 1100
