# He takes his knife and a bottle of water. Nothing moves in the shop until he agrees.
shop merchant
tap ShutterExplore
see "外出前是否先配装准备？"
tap PrepareOuting
see "战前配装"
shot packing
tap LocationLoadoutHand0
see "左手空位"
tap "选择装备"
tap LocationLoadoutItem25
shot packing_detail
tap "左手携带"
see "装备已安排，确认出发后携带。"
tap LocationPreload
see "先在左右手安排可用的枪械，再一键装弹。"
tap PrepareSupplies
drag SuppliesSourceGrid[6,1] SuppliesStorageGrid[0,0]
see "空位 18/20"
drag SuppliesSourceGrid[7,1] SuppliesStorageGrid[0,1]
see "这块位置已经有物品了。"
drag SuppliesSourceGrid[2,0] SuppliesStorageGrid[1,0]
see "这是本次出发背包，请把物资装进去。"
drag SuppliesSourceGrid[6,0] SuppliesSourceGrid[0,1]
tap SuppliesStorageGrid[0,0]
see "食用水 ×1"
shot packing_supplies
tap SuppliesSourceGrid[0,0]
see "储物箱"
tap SuppliesContainerBack
see "店内地面"
tap FinishSupplies
see "物资安排已保留，点击确定装备后保存。"
shot packing_armed
state items.25.inventory == "shop"
tap ConfirmLocationLoadout
no "战前配装"
state items.25.inventory == "hands"
state items.8.inventory == "container_2"
state items.4.inventory == "container_1"

# Then his equipment can be insured.
tap MapLocate
tap MapLocateTarget_homes
tap Travel_homes
see "投保 · 19 现金"
see "从家出发 · 30分钟 · 体力10"
shot packing_place
tap LocationInsurance
tap LocationClose

# What he gives up leaves everything as it was, and so does what no longer fits the shop.
tap CloseExplorationMap
tap ShutterExplore
tap PrepareOuting
tap LocationLoadoutItem25
tap "卸下装备"
add biscuit
tap ConfirmLocationLoadout
see "店里的物资有变化，再核对一下出发清单吧。"
back
see "门口"
state items.25.inventory == "hands"

# Another time he is asked anew whether he wants insurance.
tap MapLocate
tap MapLocateTarget_homes
tap Travel_homes
tap DepartSelected
until SkipJourney
tap SkipJourney
until RouteBackpack
state exploration.insurance == {}
state cash == 1600

# What he puts out of his hand goes along, too.
restart
shop merchant
add pistol
add crowbar
tap ShutterExplore
tap PrepareOuting
tap LocationLoadoutItem26
tap "左手携带"
tap LocationLoadoutItem27
tap "左手携带"
see "换下的旧手枪放进背包，随身带着。"
