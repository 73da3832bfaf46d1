# What is put behind the sign is seen from the street.
shop merchant
tap ShopSign
tap DisplayRules
see "展示商品"
drag StoreInventory[9,2] Grid_promotion[1,1]
state items.18.inventory == "promotion"
shot showcase
