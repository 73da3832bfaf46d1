# A full disk keeps nobody in a store: nothing is bought, and he can go. On the fourth day the shelves are full.
shop merchant
set cash 1600
set inventories.shop.merchant_visit.merchant "fuel"
tap Travel_merchant_fuel
tap MerchantShelf[0,0]
tap AllPacks
see "合计160现金"
tap "放入下方"
disk full
tap BuyFromMerchant
shot full_disk
see "待购20件 · 支付160"
state cash == 1600
disk free
tap BuyFromMerchant
see "购买完成"
state cash == 1440
tap MerchantShelf[0,0]
see "这件商品已选完，下一轮再来。"
see "店铺 · 10件可选"
disk full
tap LeaveMerchant
see "当前位置：燃油补给站"
disk free
tap Travel_merchant_fuel
tap ResetPurchase
no "已撤回"
back
back
tap GoHomeFromMerchant
see "是否将本次带回的物品快速放入仓库？"
tap "是"
tap SkipJourney
until "已入库20件"
set day 4
set inventories.shop.merchant_visit.merchant "fuel"
tap Travel_merchant_fuel
see "店铺 · 30件可选 · 第7天补货"

# At home nothing has room any more.
tap MerchantShelf[0,0]
tap "放入下方"
tap BuyFromMerchant
tap LeaveMerchant
add rope 390 shop
add rope 60 crate
tap CloseExplorationMap
tap GoHomeFromMerchant
tap "是"
tap SkipJourney
until "店铺和箱子已满，物资仍在背包里。"
