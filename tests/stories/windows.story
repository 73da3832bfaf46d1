# Windows float over the shop, each can be taken hold of, and a tap on its thing brings a lost one back.
shop merchant
add cage 1
add rat 2 cage
add soil 1
tap StoreInventory[7,3]
see "住户 2 / 6 只"
tap StoreInventory[6,4]
see "土槽 Lv.1"
shot windows
swipe "土槽" 0 900
wait 0.5
no SoilBulkManage
tap StoreInventory[6,4]
see "土槽"
tap SoilBulkManage
see "种植批量管理"

# The system's back closes the topmost first.
back
see "土槽"
back
no SoilBulkManage
see "鼠笼"
back
no "鼠笼"
