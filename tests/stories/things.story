# A thing tells what it is, and what can be done with it.
shop merchant
# Tapped twice, it isn't thrown away by the button that has just come to lie under the finger.
tap 302,370
wait 0.3
tap 302,370
see "谷物口粮"
state items.4.kind == "meal"
back
wait 0.5

add small_gold_bar
add water_5l
wait 0.1
tap StoreInventory[5,3]
see "普通香烟"

# Its page, moved almost out of sight, comes back with a tap on the thing.
swipe "普通香烟" 250 700
no SplitItem
tap StoreInventory[5,3]
tap SplitItem
tap SplitPlus
shot split
tap ConfirmSplit
see "已拆分 3 个，放入当前容器。"
state items.24.quantity == 1
shot thing
tap TransferItem
shot hand_over
tap "储物箱"
see "已移到：储物箱"
state items.24.inventory == "container_1"

# Of a stack all would be gone, so he is asked; a single biscuit goes at once.
tap StoreInventory[9,3]
tap DiscardItem
see "普通香烟 · 绿色品质 × 3"
see "确认丢弃整叠？"
back
back
tap StoreInventory[0,2]
tap DiscardItem
see "已丢弃物品"

# What is kept can't be thrown away.
tap StoreInventory[7,3]
see "小金条"
tap KeepItem
see "已留用"
tap DiscardItem
no "丢弃高品质物品"
tap KeepItem

# What is precious is asked about, and back is no.
tap DiscardItem
see "小金条 · 金色品质 × 1"
shot discard
back
state items.26.kind == "small_gold_bar"
tap DiscardItem
tap "确认丢弃"
see "已丢弃物品"
state items.26 == null
restart
tap ContinueShop
state items.26 == null

# A rifle is turned, and turned back, as long as there is room.
add rifle
tap StoreInventory[7,3]
tap RotateItem
see "这里转不开"
set items.28 {"x":0,"y":9}
tap RotateItem
see "已旋转。"
state items.29.rotated == true
tap RotateItem
state items.29.rotated == false
tap RotateItem
restart
tap ContinueShop
state items.29.rotated == true

# However low a page was pulled, the next one there shows its buttons, and still does when it grows.
tap StoreInventory[6,3]
swipe "小刀" 0 400
tap PopupClose
tap StoreInventory[7,3]
tap "说明"
see DiscardItem
back

# The longest name has room above its halves.
add premium_cigarette_single 5
tap StoreInventory[0,2]
tap SplitItem
see "拆分 · 精品香烟（单根）"
