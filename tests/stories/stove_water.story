# Soup takes water out of bottles that fit into the stove. What doesn't is refused with the reason.
shop merchant
add stove
add water_2l
set items.26.state.facility_level 2
tap StoreInventory[7,3]
tap Recipe_fish_soup
drag StoreInventory[9,3] Material_water
see "炉灶只放得进1升的水瓶，先把水倒进水瓶里。"
shot stove_large_bottle
tap CloseWindow
drag StoreInventory[9,3] StoreInventory[7,3]
see "炉灶只放得进1升的水瓶，先把水倒进水瓶里。"
shot stove_refuses

# The bottles stay there when they are empty, until nothing else fits between them and the day's baking.
add stove
add potato
add fuel
add water 1 container_28
add water 1 container_28
add water 1 container_28
add water 1 container_28
add water 1 container_28
add water 1 container_28
add baked_potato 1 container_28
add baked_potato 1 container_28
add baked_potato 1 container_28
add baked_potato 1 container_28
add baked_potato 1 container_28
add baked_potato 1 container_28
set items.31.state.liquid_ml 0
set items.32.state.liquid_ml 0
set items.33.state.liquid_ml 0
set items.34.state.liquid_ml 0
set items.35.state.liquid_ml 0
set items.36.state.liquid_ml 0
tap StoreInventory[5,4]
tap RecipesOn
tap Recipe_baked_potato
see "炉灶里6个空瓶占着地方，先取出来。"
see "点「管理」，再点「物品」。"
shot stove_full_of_bottles
tap QuickAdd
tap WorkshopManage
tap "物品"
wait 1
shot stove_bottles
