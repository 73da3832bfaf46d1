# What a customer may want goes onto the counter from its own page, too.
shop merchant
add bandage 5
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set customers.0 {"budget": 300, "demand": {"food": 2, "tobacco": 3, "medical": 3}}
tap StoreInventory[9,1]
shot thing_for_sale
tap SellItem
see "小计"
tap PopupClose

# Of what lies on the counter, the rest can't be thrown away meanwhile.
drag StoreInventory[5,3] TradeCounter
tap StoreInventory[5,3]
see "普通香烟"
tap DiscardItem
see "这笔交易还没处理完"
state items.24.quantity == 4
tap PopupClose

# Nor can it be used up.
set survival.injured true
drag StoreInventory[7,3] TradeCounter
tap StoreInventory[7,3]
see "绷带"
tap UseItem
state survival.injured == true
shot half_laid_out
