# From the first plank to a barrel of wine: a processing bench, metal from it, and a brewery by a learned plan.
shop merchant
add wood 5
add wood 5
add scrap 5
add scrap 5
add metal_waste 5
add metal_waste 5
add metal_waste 1
add fuel 2
add bp_brewery
tap StoreInventory[4,0]
tap RecipesOn
tap "加工台"
tap QuickAdd
see "材料齐备 · 加工台 ×1"
tap "制造"
see "成品已存入：店内空间（4列6行起，1件）"
shot furnishing_bench
tap CloseWindow
tap StoreInventory[3,5]
see "加工台 · Lv.1"
tap "金属锭"
tap QuickAdd
tap "加工"
tap QuickAdd
tap "加工"
see "成品已存入：储物箱 #1"
shot furnishing_metal
tap CloseWindow
tap StoreInventory[2,5]
tap "学习图纸"
see "已学习，工作台中可以选择这张图纸。"
see "酿造台 · 工作台 1 级"
tap "去工作台制造"
see "酿造台 ×1"
see "还缺：木料 ×6、金属锭 ×2、零件 ×4"
shot furnishing_plan
tap QuickAdd
see "材料齐备 · 酿造台 ×1"
tap "制造"
see "成品已存入：店内空间"
shot furnishing_brewery
tap CloseWindow
shot furnished
