# A trough that nobody needs any more is sold back.
shop merchant
add soil
add wood 1 workbench
tap OrganizeShop
shot organizing
tap "回收闲置设施"
see "先取出内部物品、动物和副产物，再回收。"
shot facilities_to_give_up
tap "土槽 #"
see "回收收入71，确认后移除设施。"
shot trough_to_give_up
tap "确认回收"
see "闲置设施已回收，收入71。"
hear transaction_coin
state cash == 1671
