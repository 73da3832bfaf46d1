# A farmer's round: every bed is sown, watered with the night's rain, and reaped as a whole.
shop farmer
set items.13.quantity 2
set items.14 null
tap StoreInventory[6,0]
tap SoilBulkManage
tap SowSeeds
see "叶菜 ×2"
shot farmer_seeds
tap Sow_leaf
see "已种下2株叶菜。"
state items.13 == null
tap BulkWaterCurrent
see "本次用污水2.00 L"
tap BulkWaterConfirm
state items.5.state.water_ml == 0
tap CloseWindow
wait 0.5
tap ShutterRest
tap "关灯休息"
until "第2天，天亮了。"
wait 4
no "成熟"
tap ShutterRest
tap "关灯休息"
until "跳过"
tap "跳过"
wait 5

# From afar it can be seen that something is ripe.
see "成熟"
shot farmer_ripe
tap StoreInventory[6,0]
tap SoilBulkManage
tap "收割成熟作物 · 2株"
see "已收割2株"
shot farmer_reaped
tap PopupClose
wait 5
no "成熟"
