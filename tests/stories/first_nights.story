# The first nights of new shops. Whoever has forgotten something is told before he sleeps, and whoever puts the phone
# away as the light goes out reads in the morning what the night has cost him.
shop water
tap StoreInventory[6,0]
drag StoreInventory[3,5] Grid_container_4[0,0]
drag StoreInventory[0,5] Grid_container_4[1,0]
tap CloseWindow
wait 0.6
tap ShutterRest
see "污水还没安排净水，今晚不会过滤。"
shot first_night_forgotten_water
tap CancelRest
tap StoreInventory[6,0]
tap AnimalManage
tap Purify1
tap PopupClose
wait 0.6
tap ShutterRest
see "缺少未留用且容量足够的接收水桶。"
tap CancelRest
tap StoreInventory[6,0]
drag StoreInventory[4,6] Grid_container_4[0,1]
tap CloseWindow
wait 0.6
tap ShutterRest
no "净水器"
tap ConfirmRest
wait 1
restart
tap ContinueShop
see "净水器 #4 完成 1 份净水"

# The bottle that gave its water still stands in the purifier.
tap StoreInventory[6,0]
tap Grid_container_4[0,1]
tap UseItem
see "空瓶还在设备里，先拖到店内地面，再来装瓶。"
tap PopupClose
drag Grid_container_4[1,0] StoreInventory[0,0]
tap Grid_container_4[0,1]
tap UseItem
tap BatchBottle
shot first_night_bottling

restart
shop factory_owner
tap ShutterRest
tap ConfirmRest
wait 1
restart
tap ContinueShop
see "工厂昨夜花了165，你手里还剩1435现金。"
shot first_night_bill

# Whoever closes the game with his potato in the stove finds it again.
restart
shop cook
tap StoreInventory[6,0]
tap RecipesOn
tap "烤土豆"
tap QuickAdd
restart
tap ContinueShop
tap StoreInventory[6,0]
see "里面还放着东西：点「管理」，再点「物品」。"
shot first_night_stove

# The call that came with his radio ends today.
restart
shop transport_owner
tap ShutterRest
tap ConfirmRest
until "收音机里的求购今天到期，大地图上可查看。" 12

# Who closed before his second sale may go out before he opens again: the card leaves him the way.
restart
shop merchant guided
hold ShutterLever 0.9
until CustomerDialogue 8
wait 2
tap 240,500
wait 1
tap TradeCounter
tap PopupClose
wait 1
drag StoreInventory[6,0] 240,200
tap CounterNegotiate
tap QuickSaleAtInvoicePrice
wait 3
tap 240,500
wait 1
tap CustomerBell
until "再卖我一份" 8
wait 2
tap 240,500
wait 1
hold ShutterLever 0.9
until ShutterRest 8
tap ShutterRest
tap ConfirmRest
until "先开门营业，" 20
see ShutterRest
see ShutterExplore
shot first_night_way_out

# Where the shutter stays down for a reason, the card names it and doesn't stand in the way.
restart
shop merchant guided
tap Telephone
tap PhoneOrder
tap OrderMaterials
tap Order_feed
tap ConfirmOrder
tap PopupClose
wait 1
tap GuideSkip
tap ShutterRest
tap ConfirmRest
until ShutterRest 12
tap Telephone
tap PhoneGuideHelp
tap ResumeGuide
until "先拖回库存，再开门。" 12
shot first_night_delivery
drag 172,285 StoreInventory[8,6]
until "开始今天营业。" 12
set minute 1330
until "歇一晚，" 12
shot first_night_too_late
tap ShutterRest
see ConfirmRest
