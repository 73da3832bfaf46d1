# A customer knows of a place in the town. Whoever buys that of him has it on his map, and nobody offers it again.
shop merchant
hold ShutterLever 0.9
wait 4
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
drag TableUnit_3 StoreInventory[7,5]
see "购买商品"
see Inspect_intel_restaurant
shot intel_offer
tap CustomerConfirm
state exploration.known.7 == "restaurant"
wait 2
restart
tap ContinueShop
state exploration.known.7 == "restaurant"
shot known
