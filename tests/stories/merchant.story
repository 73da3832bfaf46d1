# The first walk to a store: two pieces of rope, given back, bought again and kept.
shop merchant
set cash 1600
until ShutterExplore
tap ShutterExplore
tap "不装配"
tap MapLocate
tap "五金材料站"
wait 0.5
tap Travel_merchant_hardware
see "前往25分钟 · 体力8 · 燃料0"
shot merchant_way
tap DepartMerchant
until SkipJourney
tap SkipJourney
until MerchantShelf
state minute == 445
shot merchant_store
see "选好后购买"
tap MerchantShelf[4,0]
see "选购 · 麻绳"
tap More
see "合计24现金"
shot merchant_chooser
tap "放入下方"
see "待购2件 · 支付24"
see "店铺 · 28件可选 · 第4天补货"
shot merchant_plan
tap BuyFromMerchant
hear transaction_coin
see "购买完成"
state cash == 1576
tap ResetPurchase
see "已撤回成交 · 退回24现金，2件货物回到店铺。"
state cash == 1600
tap MerchantShelf[4,0]
tap More
tap "放入下方"
tap BuyFromMerchant
drag MerchantStorage[0,0] MerchantStorage[2,3]
see "随身物品已整理"
tap ResetPurchase
no "已撤回"
shot merchant_kept
restart
tap ContinueShop
until "当前位置：五金材料站"
shot merchant_map
plain
until "当前位置：五金材料站"
tap CloseExplorationMap
see "从五金材料站回家 · 25分钟"
shot merchant_way_home
tap GoHomeFromMerchant
tap "否"
until SkipJourney
tap SkipJourney
until "已返回店铺，物资保留在背包中。"
state minute == 470
state survival.stamina == 92
state cash == 1576
