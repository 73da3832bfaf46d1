# Before the first day there is only the shop with its shutter down.
see "过些日子开门"
tap 240,430
see ClosedShop
shot closed_shop
