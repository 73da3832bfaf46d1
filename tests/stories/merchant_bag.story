# What he means to buy joins what he carries, and leaves it again; what he carries can make room meanwhile.
shop merchant
add rope 2 bag
set inventories.shop.merchant_visit.merchant "hardware"
tap EnterStore
drag MerchantShelf[4,0] MerchantStorage[0,0]
see "待购1件 · 支付12"
drag MerchantStorage[0,0] MerchantStorage[2,2]
tap MerchantStorage[0,0]
see "麻绳 ×2"
drag MerchantStorage[0,0] MerchantStorage[3,4]
see "随身物品已整理"
see "待购1件 · 支付12"
drag MerchantShelf[1,0] MerchantStorage[3,4]
see "这里已有物品，请换一个空位。"
shot merchant_bag
tap MerchantStorage[2,2]
see "待购0件"
drag MerchantShelf[1,0] MerchantStorage[0,0]
tap LeaveMerchant
see "待购货物已退回店铺，没有扣款。"
