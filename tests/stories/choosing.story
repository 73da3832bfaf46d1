# What can be looked at and changed before the door, and every way back.
tap NewShop
tap Job_mechanic
tap OpeningDetails
see "已掌握：精品卷烟、酿造台"
shot who_he_is
tap OpeningDetail_goods
see "1 / 2"
shot what_he_has
tap OpeningGearNext
see "小刀 ×1 · 耐用Ⅰ"
tap OpeningNext
back
see "以前，你靠什么吃饭？"
tap OpeningNext

# Of a special thing there is one, and looking at something takes nothing.
tap OpeningSupplyGroup_special
tap Supply_gps
see "已选 0份"
tap RemoveSupply
tap AddSupply
tap AddSupply
see "剩余 2 / 8 点"
tap Supply_sign
tap AddSupply
see "已选 0份"
shot special_things
tap OpeningSupplyGroup_basic
tap Supply_cash
tap AddSupply
tap ConfirmSupplies
see "烟酒老板 · 启动现金1230"
see "携带物 · 8 / 8 点"
back
see "剩余 0 / 8 点"
tap RemoveSupply
tap OpeningSupplyGroup_special
tap Supply_gps
tap RemoveSupply
tap ConfirmSupplies
see "不带额外物品，职业物资照常保留。"
shot no_luggage
tap ReviewBack
tap OpeningBack
back
see NewShop

# The next shop begins with the same choice.
tap NewShop
see "不光会研究烟酒生意，还会酒吧跳舞。"
