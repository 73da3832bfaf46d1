# A thing is looked at on the counter, and another one picked out of the invoice and put where it belongs.
shop merchant
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set cash 100
tap TableUnit_0
see "客人报价 4"
shot offer_info
tap "知道了"
drag TableUnit_0 StoreInventory[1,6]
# The invoice makes way for what is carried out of it.
drag Inspect_scrap 265,746
see "小计 6"
see "小计 4"
shot dragged_out
tap CustomerConfirm
until "成交，结果已保存。"
state cash == 90
