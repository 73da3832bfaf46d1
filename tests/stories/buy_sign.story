# The sign says what the shop buys: one thing at a time.
shop merchant
add buy_sign
wait 0.1
tap StoreInventory[7,3]
see "添加标签"
shot sign
tap BuySignTag
shot tags
tap BuyTag_medical
see "医疗用品"
state items.26.state.buy_tags.0 == "medical"
shot sign_medical
tap BuySignTag
tap "移除标签"
see "添加标签"
tap DiscardItem
see "已丢弃物品"
