# The town lies behind a button, and leads back to the column.
plain
see "之后展示商品和好口碑会增加来客"
tap Explore
tap "不装配"
see TownMap
tap Travel_shop
see "周边地图"
tap Explore
tap "不装配"
set survival.stamina 100
tap Travel_market
see "行装：背包 · 包里的装备不赔"
shot plain_insurance
tap DepartSelected
until "预计返店" 20
shot plain_away
tap SearchPoint_market_0_produce_stall_1
tap SearchPointConfirm
until TakeAllFinds
tap TakeAllFinds
wait 0.5
tap CloseSearchLoot
tap RouteReturn
tap "回家"
tap "是"
until OpenShop 20
shot plain_home_again
see "周边地图"

# What he has taken in hand at the door is laid away again from there.
tap Explore
tap PrepareOuting
tap ConfirmLocationLoadout
wait 0.5
tap Travel_shop
find Equipped_13
tap Equipped_13
see "选中了撬棍"
find Move
tap Move
find Look_shop
tap Look_shop
find ShopGrid[2,7]
tap ShopGrid[2,7]
see "已放好。"
no Equipped_13
shot plain_laid_away

# With the truck of the ordinary game, cards name what there is here.
set inventories.shop.vehicles {"owned": {"freight_truck": 1}, "selected": "freight_truck"}
find Explore
tap Explore
tap "不装配"
tap "返回准备"
tap MapLocate
tap MapLocateTarget_supply_slaughter
tap Travel_supply_slaughter
see "燃油补给站有卖。"
see "点「周边地图」选「装配」"
shot plain_wholesaler
back
back

# Whoever sells his last bag reads first what that means, then how he gets another, and doesn't buy it twice.
set inventories.shop.vehicles.selected "walk"
set cash 400
find ShopGrid[0,2]
tap ShopGrid[0,2]
find SellFacility
tap SellFacility
see "这是店里最后一个背包，没有背包不能外出。"
shot plain_last_bag
tap "确认并保存"
find Explore
tap Explore
tap "不装配"
see "点「去订购背包」"
shot plain_without_bag
tap MapOrderBackpack
see "背包 · 合计 300 现金"
tap "确认付款订购"
find Explore
tap Explore
tap "不装配"
see "订购的背包第2天送到，收进店里再出发。"
no MapOrderBackpack
tap CloseExplorationMap
tap Rest
tap "确认休息"
tap "知道了"
tap Explore
tap "不装配"
see "订购的背包还在柜台上：先收进店里，再出发。"
tap Travel_market
see "返回店内"
shot plain_bag_on_counter
