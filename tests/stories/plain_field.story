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

# The male is spared: nobody expects young.
find Look_container_2
tap Look_container_2
find ShopGrid[0,1]
tap ShopGrid[0,1]
find Breed
shot plain_rat
find Rest
tap Rest
see "鼠笼消耗 2 / 2 份饲料。"
see "一只成年母鼠开始孕育幼鼠。"
shot plain_night
tap "继续整理"
find Breed
tap Breed
see "允许繁殖"
find Rest
tap Rest
no "一只成年母鼠开始孕育幼鼠。"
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
state items.15.kind == "veg"
state items.15.quantity == 2
