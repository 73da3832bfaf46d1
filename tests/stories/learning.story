# What a step has taught him stands below its outcome: at the workbench, and after a sale.
shop merchant
add wood 5
set inventories.shop.proficiency {"craft": 299, "trade": 99}
tap StoreInventory[4,0]
tap "木棒"
tap WorkshopManage
tap WorkshopQuickAdd
tap "制造"
see "成品已存入"
see "制造升到3级，学会了「做得顺手」"
wait 0.3
shot learnt_by_making
tap "收好"
back

hold ShutterLever 0.9
wait 4
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
drag StoreInventory[6,0] 240,285
tap CounterNegotiate
tap QuickSaleAtInvoicePrice
see "成交，结果已保存。"
see "交易升到2级，学会了「会说话」"
wait 0.3
shot learnt_by_selling
