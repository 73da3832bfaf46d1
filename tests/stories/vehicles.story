# A vehicle is bought by telephone, taken out or left at home, and what lies in it comes into the shop.
shop merchant
set cash 1400
tap Telephone
tap PhoneShop
tap "载具"
see "当前出行：步行"
see "需要营地供货资格。"
see "现金不足。"
shot poor
tap PopupClose

set cash 3000
tap Telephone
tap PhoneShop
tap "载具"
tap BuyVehicle_bicycle
see "旧自行车已买下，点「装备」即可使用。"
state cash == 1500
hear transaction_coin
state inventories.vehicle_bicycle.size == [4,2]
shot bicycle_bought
tap TakeVehicle_bicycle
see "当前出行：旧自行车"
wait 3
shot bicycle_taken
tap PopupClose

add scrap 3 vehicle_bicycle
add biscuit 1 vehicle_bicycle
tap Telephone
tap PhoneShop
tap "载具"
tap "查看载具物资"
see "预计入库4件"
shot cargo
tap "一键入库"
see "已入库4件，货箱已卸空。"
see "上次卸货"
shot unloaded
tap "‹ 载具"
tap LeaveVehicle_bicycle
see "已卸下载具，当前步行。"
restart
tap ContinueShop
state inventories.shop.vehicles.owned.bicycle == 1
state inventories.shop.vehicles.selected == "walk"
