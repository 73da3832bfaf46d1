# A trough and a cage are looked after by buttons that take what they need from the stock.
plain
tap Look_container_3
see "点选空土格，再选种子。"
find ShopGrid[0,0]
tap ShopGrid[0,0]
find Sow_leaf
see "空地 · 选择要播下的种子。"
shot plain_bed
tap Sow_leaf
find Water
tap Water
tap Water
find FacilityText
see "水 0.50 L"
shot plain_trough

# Animals eat from a store that only a thing's own button fills.
find Look_container_2
tap Look_container_2
see "食物 0 kcal · 今晚需要 200 kcal"
find ShopGrid[0,2]
tap ShopGrid[0,2]
find Fill_feeder_2
tap Fill_feeder_2
find FacilityText
see "食物 1000 kcal"
shot plain_feeding
find Rest
tap Rest
see "鼠笼消耗 200 / 200 kcal"
shot plain_night
tap "确认休息"
see "第 2 天"
shot plain_report
tap "知道了"
tap Rest
see "叶菜成熟了，可以收获。"
tap "确认休息"
tap "知道了"

find Look_container_3
tap Look_container_3
find ShopGrid[0,0]
tap ShopGrid[0,0]
find Harvest_shop
tap Harvest_shop
find Message
see "收割完成"
state items.29.kind == "veg"
state items.30.kind == "veg"
