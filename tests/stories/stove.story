# Potatoes are baked at once, also while a customer waits; some dishes have to be learned first.
shop merchant
add stove
add potato
add fuel 3
add boiler
add raw_water
add raw_water
set phase "open"
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
tap StoreInventory[7,3]
see "炉灶 · Lv.1"
tap RecipesOn
tap "烤土豆"
see "还缺：土豆 ×1、燃料 ×1"
shot stove_missing
tap Material_potato
see "还缺 1。"
see "来源：在土槽里种土豆种子。"
shot stove_source
tap QuickAdd
see "材料齐备 · 烤土豆 ×1"
tap "烹饪"
see "成品已存入：储物箱 #1（1列1行起，1件）"
shot stove_done
tap RecipesBack
tap "招牌蟹堡"
see "先学习祖传配方 · 第7天起电话订货可买。"
shot stove_to_learn
tap "香煎鱼肉"
tap Material_rat_meat
see "鱼肉：需要 200 克，已放 0 克。"
tap CloseWindow

# The boiler takes full bottles only.
set items.30.state.liquid_ml 500
tap StoreInventory[0,5]
see "锅炉 · Lv.1"
tap Recipe_boil
drag StoreInventory[6,4] Material_raw_water
see "锅炉需要满装的 1 升原水。"
drag StoreInventory[9,4] Material_raw_water
see "1/2"
shot boiler_missing
set items.30.state.liquid_ml 1000
tap QuickAdd
see "材料齐备 · 食用水 ×2"
tap "烧水 2 L"
see "2件"
shot boiler_done
tap CloseWindow

# An egg that could hatch is cooked only when there is no other.
add egg
set items.38.state {"fertilized": true, "hatch_seed": 7}
add egg
tap StoreInventory[7,3]
tap RecipesOn
tap "水煮蛋"
tap QuickAdd
see "材料齐备 · 水煮蛋 ×1"
state items.38.inventory == "shop"
