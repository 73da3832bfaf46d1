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

# Whoever sells his last bag stays at home, and reads that first.
restart
find ShopGrid[0,2]
tap ShopGrid[0,2]
find SellFacility
tap SellFacility
see "没有背包不能外出"
tap "暂不调整"
