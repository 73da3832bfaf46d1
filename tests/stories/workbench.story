# A new merchant makes a club at his workbench, of planks that are fetched from the floor.
shop merchant
add wood 5
tap StoreInventory[4,0]
see "工作台 · Lv.1"
see "1/3"
see "想做些什么？点左边的物品看看吧。"
shot workbench
tap "木棒"
see "木棒 ×1"
see "还缺：木料 ×2"
shot workbench_missing
tap WorkshopManage
shot workbench_management
tap WorkshopQuickAdd
see "材料齐备 · 木棒 ×1"
state items.26.quantity == 3
tap "制造"
see "制造完成"
see "制造经验 +20 · 制造 1级"
see "撕裂Ⅱ"
shot workbench_club
tap "收好"
see "成品已存入：储物箱 #1（1列1行起，1件）"
restart
tap ContinueShop
tap StoreInventory[0,0]
tap Grid_container_1[0,0]
see "撕裂Ⅱ"
shot workbench_club_kept
back
back

# What is beyond this bench is said at once, and whoever drops the wrong thing hears why it stays outside.
tap StoreInventory[4,0]
drag StoreInventory[7,3] Materials
see "先点左边，选好想做的东西吧。"
tap RecipesOn
tap "砍刀"
see "这件得用 2 级工作台才能做。"
shot workbench_too_low
drag StoreInventory[7,3] Material_scrap
see "请放入对应的未留用材料。"

# A crate needs a place on the floor. There is none left: nothing is made, and nothing is used up.
tap RecipesBack
tap "储物箱"
drag StoreInventory[7,3] Material_wood
add wood 1 workbench
add scrap 1 workbench
see "材料齐备 · 储物箱 ×1"
add repair_bench
set inventories.shop.size [10,5]
see "储物箱和店铺空位不足，未制作，也未消耗材料。"
shot workbench_no_room

# Behind it lies its grid, with a way back to the work.
tap WorkshopManage
tap WorkshopContents
see "工作台 Lv.1"
tap ContainerManage
shot workbench_grid_management
tap ManagedProduction
see "储物箱 ×1"
