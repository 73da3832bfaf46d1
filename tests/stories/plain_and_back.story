# The plain shop and the ordinary game play the same shops. There one of these gets ten columns and today's tools;
# back among the buttons, its animals eat from a store that only a thing's own buttons fill.
plain
tap Rest
tap "确认休息"
tap "知道了"
plain off
tap MyShops
see "1 家店铺"
back
tap ContinueShop
wait 1
state inventories.shop.size == [10,16]
state individual_items == true
shot plain_shop_in_the_room
tap ShopSettings
tap ReturnMainMenu
plain
see "第 2 天"
find Look_container_2
tap Look_container_2
see "食物 0 kcal · 今晚需要 200 kcal"
find ShopGrid[0,2]
tap ShopGrid[0,2]
no Breed
find Fill_feeder_2
tap Fill_feeder_2
find FacilityText
see "食物 1000 kcal"
find ShopGrid[1,2]
tap ShopGrid[1,2]
shot plain_feeding
