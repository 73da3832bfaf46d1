# The industrial park is taken over by telephone. Meat from the shop's floor travels there by night, and comes
# out of the cannery as cans.
shop merchant
set cash 6400
add meat_medium
tap Telephone
tap "工厂管理"
shot offer
tap "支付6000，接手产业园"
state cash == 400
hear transaction_coin
shot park_taken
tap Factory_cannery
see "0 / 1000g"
tap "厂库"
drag DispatchShopGrid[7,3] WarehouseGrid[2,1]
see "尚未发货1件 · 确认后明天送达"
shot planned
tap "确认发货"
see "已发出，明天送达"
see "包裹1"
tap PopupClose
wait 1

tap ShutterRest
tap "关灯休息"
until "罐头厂昨夜没有产出：共享厂库原料不足，按现有材料减产。"
state morning_report.2 == "工厂包裹已送达1件物资。"
see "工厂昨夜花了"
shot factory_morning
wait 9
tap Telephone
tap "工厂管理"
tap Factory_cannery
see "今晚 2罐"
see "200 / 1000g"
see "预计工资120 · 设备维护15"
shot cannery
tap PopupClose
wait 1
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
wait 3
state cash == 250
restart
tap ContinueShop
state cash == 250
tap Telephone
tap "工厂管理"
tap "共享厂库"
shot cans
tap WarehouseGrid[0,0]
see "午餐肉罐头 ×1"
tap WarehouseGrid[1,0]
see "午餐肉罐头 ×1"
