# A shop that stands firm can be licensed, bought from the landlord and built out into its backyard.
shop merchant
tap Telephone
tap PhoneShop
see "站稳脚跟"
see "结清账单  0 / 2"
shot beginning
tap PageAfter
see "营地供货资格"
shot licence_far_away
tap PageAfter
tap PageAfter
see "目标 4 / 4"
see "店铺产权  尚未买下"
shot backyard_far_away
tap "‹ 电话"
see PhoneCards
back

set day 42
set cash 30000
set relationships.reputation 160
add stove
add soil
set inventories.shop.small_orders {"completed": 3}
tap Telephone
tap PhoneShop
tap PageAfter
tap TakeGoal
see "支付0"
tap ConfirmGoal
see "经营计划已完成。"
see "营地供货资格 · 已取得"
shot licensed
tap PageAfter
see "先结清现有租金，再签购买合同。"
shot rent_first
tap ShopLease
wait 1.5
shot lease
tap PayAll
tap ConfirmPayment
wait 1.5
tap "购店与经营目标"
see "购店款  25900 / 20000"
shot for_sale
tap TakeGoal
see "向陆掌柜买下店铺"
see "支付20000 · 完成后现金5900"
shot contract
tap ConfirmGoal
see "小卖部现在属于你了！以后每周只需200维护费。"
shot bought
hear transaction_coin

# What stands in the shop keeps its place when the yard is added.
tap PageAfter
see "现金不足，还差2100。"
set cash 8000
tap PageBefore
tap PageAfter
see "扩建款  8000 / 8000"
state inventories.shop.size == [10,12]
tap TakeGoal
tap ConfirmGoal
state inventories.shop.size == [10,20]
hear transaction_coin
see "后院已扩建"
shot backyard
back
back
restart
tap ContinueShop
state inventories.shop.size == [10,20]
see "7天后维护 · 200"
tap Telephone
tap PhoneShop
tap PageBefore
tap PageBefore
tap PageBefore
see "站稳脚跟"
no "之后1100"
