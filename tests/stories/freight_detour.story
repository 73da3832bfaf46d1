# To the same camp straight and by way of a merchant, who lies beside it: the detour is no shorter. There he learns what
# is sold first where he has chosen more than is wanted.
shop transport_owner
set day 2
set inventories.shop.freight.demands.0.quantity_sold.food 8
tap Telephone
tap PhoneFreight
tap FreightOpenMap
until Travel_freight_1
tap Travel_freight_1
see "前往10分钟 · 回家10分钟"
tap FreightDepart
until FreightMarket
state minute == 430
tap FreightMarketGoods[0,0]
tap FreightMarketGoods[1,0]
see "先选的先卖"
tap FreightMarketHome
until "送货结束"
state minute == 440
tap Telephone
tap PhoneFreight
tap FreightOpenMap
tap MapLocate
tap "五金材料站"
wait 0.5
tap Travel_merchant_hardware
see "前往20分钟"
tap DepartMerchant
until MerchantShelf
tap LeaveMerchant
tap MapLocate
tap MapLocateTarget_freight_1
wait 0.5
tap Travel_freight_1
see "前往10分钟 · 回家10分钟"
tap FreightDepart
until FreightMarket
state minute == 470

# What he has left is sold, too. They want more, but only today.
tap FreightMarketGoods[0,0]
tap FreightMarketGoods[0,1]
tap FreightMarketConfirm
see "本次暂无可售货物，营地仍有需求，求购今天到期。"
