# A large shop goes on below: what is held at the edge of the list takes the player there.
shop merchant
set inventories.shop.size [10,40]
drag StoreInventory[1,3] 100,834 2
state items.20.y > 20
see StoreInventory[2,22]
shot floor
# A swipe moves the list and lifts nothing.
swipe 240,700 0 900
wait 1.5
see StoreInventory[0,0]
tap StoreInventory[0,0]
see "储物箱"
