# What is ordered by telephone stands on the counter the next morning. The shop opens when it is carried in.
shop merchant
tap Telephone
tap PhoneOrder
see "新订单预计第2天送到"
no "1.5倍"
shot order_list
tap Order_bag
see "合计 300 现金"
shot order_one
tap ConfirmOrder
see "订好了，第2天送到柜台。"
see "背包 · 已付300 · 第2天送到"
shot order_records
state cash == 1300
hear transaction_coin

# Fuel counts apart, and empty bottles not at all. What isn't wanted any more costs nothing.
tap "继续订购"
tap OrderSupplies
see "1.5倍"
shot order_supplies
tap Order_empty_water
see "饮用：每"
tap More
tap More
see "合计 6 现金"
tap ConfirmOrder
see "1升空瓶 ×3 · 已付6 · 第2天送到"
tap CancelOne_empty_water
state cash == 1296
tap Cancel_empty_water
state cash == 1300
hear transaction_coin
tap "继续订购"
tap OrderMaterials
see "订货 12现金"
tap Order_fuel
shot order_fuel
hold More 2
see "20 份"
tap ConfirmOrder
state cash == 1060
shot fuel_on_its_way
back
see PhoneCards
back
wait 0.5
tap ShutterRest
tap "关灯休息"
until "物品到了，请从柜台拖回店内库存。" 30
see "待收货21件 · 点一下收整叠，或拖下来"
shot delivered
# What finds no room stays, and he reads how much.
set inventories.shop.size [10,5]
add scrap 5
add scrap 5
add scrap 5
add scrap 5
add scrap 5
tap Delivery_1
see "收了一些，还有5件放不下。"
set inventories.shop.size [10,12]
hold ShutterLever 1
see "柜台还有到货"
shot delivery_block
tap "去收货"
# A bag goes to where the player wants it, but not onto what stands there.
drag Delivery_0 StoreInventory[0,0]
see "这块位置已经有物品了。"
drag Delivery_0 StoreInventory[6,5]
see "东西收好了。"
shot bag_stored
# With a tap all of a pile finds its place.
tap Delivery_0
see "柜台清好了，可以开门了。"
no DeliveryNotice
hold ShutterLever 1
wait 5
state phase == "open"

# A stove brings fuel to try it with.
set day 3
set cash 1000
tap Telephone
tap PhoneOrder
swipe PopupScroll 0 -600 1
wait 1
tap Order_stove
shot order_stove
tap "先不订"
see Order_stove
shot back_in_the_list
tap Order_stove
tap ConfirmOrder
state cash == 440
back
back
wait 0.5
tap ShutterRest
tap "关灯休息"
until "物品到了，请从柜台拖回店内库存。" 30
drag Delivery_0 StoreInventory[4,6]
see "柜台清好了，可以开门了。"
tap StoreInventory[4,6]
wait 0.5
shot stove_from_the_post
