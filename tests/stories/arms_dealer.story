# The arms dealer sells his better guns to friends, and a good cigar makes one.
shop merchant
set cash 1600
add cigar 1 bag
set inventories.shop.merchant_visit.merchant "arms"
tap Travel_merchant_arms
see "好感20"
see "好感80"
shot arms_store
tap MerchantShelf[0,0]
tap "放入下方"
tap OpenGifts
shot arms_gifts
tap "送1件"
see "增加20好感"
tap "赠送1件"
see "礼物已送出 · 好感增加20。"
see "这次没带可赠送的烟酒"
tap BackToArms
see "待购1件 · 支付80"
drag MerchantStorage[1,0] MerchantStorage[3,4]
tap MerchantStorage[3,4]
see "待购0件"
no "好感20"
see "1000"
tap "1000"
see "选购 · 军用手枪"
tap "放入下方"
shot arms_pistol
tap "核对购买 · 1000"
see "购买1件，支付1000现金"
shot arms_question
tap "再看看"
tap ResetPurchase
see "没有扣款"
tap MerchantShelf[0,0]
see "选购 · 手枪弹"
tap More
tap More
see "合计240现金"
tap "放入下方"
see "待购3件 · 支付240"
tap MerchantStorage[0,0]
see "待购2件 · 支付160"
shot arms_ammo
