# What is put behind the sign is seen from the street.
shop merchant
tap ShopSign
tap DisplayRules
see "展示商品"
drag StoreInventory[9,2] Grid_promotion[1,1]
state items.18.inventory == "promotion"
shot showcase

# It isn't for sale there, and whoever carries it to a customer reads why.
set phase "open"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
drag Grid_promotion[1,1] TradeCounter
see "这是招牌展示品，请先取回店内库存，再选择出售。"
state basket == {}
