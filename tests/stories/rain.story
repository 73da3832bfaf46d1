# Rain gathers in a barrel, a bottle of it is taken, and the barrel is made larger.
shop merchant
add water_pit
add water_500ml
add wood 4
add scrap 4
add wire 2
set items.27.state.liquid_ml 0
tap StoreInventory[7,3]
see "污水 0.00 L / 6.00 L · Lv.1"
tap PopupClose
wait 0.5
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。"
wait 4
drag StoreInventory[9,3] StoreInventory[7,3]
state items.27.state.liquid_ml == 500
tap StoreInventory[7,3]
see "污水 0.50 L / 6.00 L · Lv.1"
shot barrel

# A full bottle isn't taken; another one would be.
drag StoreInventory[9,3] Device_water_pit
see "污水 0.50 L / 6.00 L · Lv.1"
tap DeviceManage
see "每日 1.00 L → 1.50 L · 容量 6.00 L → 8.00 L"
shot barrel_refit
tap CollectorUpgrade
see "污水 0.50 L / 8.00 L · Lv.2"
shot barrel_refitted
