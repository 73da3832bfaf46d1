# Whoever has sold his workbench builds one by hand, and makes on it what he has just learned.
shop merchant
add bp_brewery
add bp_cage
add bp_coop
add wood 5
add scrap 2
tap OrganizeShop
tap "回收闲置设施"
tap RecycleChoose2
see "这是店里最后一个背包，没有背包不能外出。"
shot last_bag
tap RecycleBack
tap RecycleChoose3
see "想重搭，先备好木料×5、零件×3，再学一张图纸。"
shot last_workbench
tap RecycleConfirm
tap StoreInventory[7,3]
tap "学习图纸"
see "搭建工作台：木料×5、零件×3"
see "材料还不足"
see "先备齐材料，下次学图纸时再来搭。"
shot without_workbench
tap PopupClose
add scrap 1
tap StoreInventory[9,3]
tap "学习图纸"
tap "搭建工作台"
see "配方制作完成，产物已入库。"
tap "去工作台制造"
see "鸡笼 ×1"
