# Without carrying anything: dirty water becomes clean overnight and is bottled, a worn gun is mended, a meal cooked.
plain
set day 8
set weekly {"bills":[],"next_due":14}
set cash 4000
find Order_purifier
tap Order_purifier
tap "确认付款订购"
tap Rest
tap "确认休息"
tap "知道了"
tap TakeParcels

find Look_container_1
tap Look_container_1
find ShopGrid[0,0]
tap ShopGrid[0,0]
find Move
tap Move
find Look_container_27
tap Look_container_27
find ShopGrid[2,0]
tap ShopGrid[2,0]
find Purify_1
tap Purify_1
find FacilityText
see "今晚原水 1 + 滤芯次数 1 → 净水 1"
shot plain_purifier

# The stove takes what lies in it.
add potato 1 stove
add fuel 1 stove
find Look_container_22
tap Look_container_22
find Cook_baked_potato
tap Cook_baked_potato
find FacilityText
see "今晚加工烤土豆 1 份"
shot plain_stove
find Rest
tap Rest
see "净水器 #27 完成 1 份净水，水桶内等待取出。"
see "烤土豆 1 份做好了，在炉灶内等待取出。"
tap "确认休息"
tap "知道了"

find Look_container_27
tap Look_container_27
find ShopGrid[0,0]
tap ShopGrid[0,0]
find ThingText
see "净水 1 / 6 份"
set items.28.state.dirty true
see "污水 1 / 6 份，净化后才能饮用。"
no Bottle_shop
set items.28.state.dirty false
find Bottle_shop
tap Bottle_shop
find Message
see "净水已装瓶放入店铺。"
shot plain_bottled

# What is mended is asked first.
add repair_bench
add pistol 1 repair_bench
add scrap 12 repair_bench
set items.35.state.durability 60
find Look_container_34
tap Look_container_34
find Repair_35
see "需要 2 级维修台。"
no "消耗零件并维修"
find Look_shop
tap Look_shop
find ShopGrid[0,4]
tap ShopGrid[0,4]
find Upgrade
tap Upgrade
see "维修台 · Lv.1 → Lv.2"
shot plain_upgrade
tap "暂不调整"
set items.34.state.facility_level 2
find Look_container_34
tap Look_container_34
shot plain_bench
find Repair_35
tap Repair_35
see "确认维修"
shot plain_repair
tap "消耗零件并维修"
find Message
see "武器已修复至耐久 100，仍在维修台内。"
state items.35.state.durability == 100
