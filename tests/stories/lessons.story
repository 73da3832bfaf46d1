# Each new thing is explained when the player first comes to it, beside what he does there.
shop merchant guided
back
see "引导已收起"
add soil
tap StoreInventory[7,3]
see "种植与收割 · 1/3"
wait 1
shot lesson_plant
# A card that is read on changes nothing in the shop: the plan still holds.
tap SoilBulkManage
until BulkWaterCurrent
tap BulkWaterCurrent
see "批量补水计划"
wait 1
shot lesson_while_planning
tap ContextGuideNext
see "种植与收割 · 2/3"
tap "确认补水"
state items.26.state.water > 0

# Another lesson takes its place; a lesson that is put away doesn't come back by itself.
tap CloseWindow
wait 0.2
no ContextGuideCard
tap ShopSign
see "招牌展示 · 1/2"
wait 1
shot lesson_sign
tap ContextGuideNext
tap "我知道了"
wait 0.2
no ContextGuideCard
back
tap StoreInventory[4,0]
see "制作物品 · 1/3"
wait 1
shot lesson_craft
tap ContextGuideSkip
see "已收起，到电话里点「引导帮助」"
back
tap StoreInventory[4,0]
wait 0.5
wait 0.2
no ContextGuideCard
back
tap PlayerStatus
tap "装备"
see "装备与维修 · 1/2"
wait 1
shot lesson_equipment
back
tap Telephone
tap PhoneGuideHelp
see "招牌展示 · 重新看"
see "种植与收割 · 继续"
see "制作物品 · 继续"
see "购买商品 · 查看"
shot lesson_list
tap Lesson_plant
see "种植与收割 · 2/3"
back

# So is the first purchase. The card keeps off the goods, also when the counter was asked for news before.
set day 2
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": []}
set customers.0.offers [{"id": "feed", "kind": "feed", "quantity": 2, "price": 4, "state": {}}, {"id": "scrap", "kind": "scrap", "quantity": 2, "price": 6, "state": {}}, {"id": "raw", "kind": "raw_water", "quantity": 1, "price": 5, "state": {}}, {"id": "intel", "kind": "intel", "quantity": 1, "price": 72, "state": {"place": "pharmacy"}}]
wait 4
tap TradeCounter
tap SpecialIntelligence
wait 1
tap BackToGoods
wait 1
back
wait 0.5
drag TableUnit_3 120,560
until "购买商品 · 1/1" 2
wait 1
see "单价 72"
see "小计 72"
shot lesson_purchase
tap "我知道了"
wait 0.2
no ContextGuideCard
tap CustomerConfirm
see "成交，结果已保存。"
