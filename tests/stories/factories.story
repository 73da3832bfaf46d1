# The industrial park is taken over by telephone. Meat from the shop's floor travels there by night and comes
# out of the cannery as cans.
shop merchant
set cash 6400
add meat_medium
tap Telephone
tap "工厂管理"
shot offer
tap "支付6000，接手产业园"
state cash == 400
shot home
tap Factory_cannery
see "今晚预计产出 0罐"
shot cannery
tap "厂库"
shot warehouse
drag DispatchShopGrid[7,3] WarehouseGrid[2,1]
see "尚未发货1件 · 确认后明天送达"
shot planned
tap "确认发货"
see "已发出，明天送达"
shot sent
