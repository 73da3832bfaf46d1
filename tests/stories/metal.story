# A better processing bench melts three batches at once, but not while customers are served.
shop merchant
add processing_bench
set items.26.state {"facility_level": 2}
add metal_waste 9
add fuel 3
tap StoreInventory[7,3]
see "加工台 · Lv.2"
tap "金属锭"
tap BatchPlus
tap BatchPlus
see "还缺：废金属 ×9、燃料 ×3"
shot metal_missing
tap QuickAdd
see "材料齐备 · 金属锭 ×3"
shot metal_ready
tap "加工"
see "成品已存入：储物箱 #1（1列1行起，3件）"
shot metal_made
tap CloseWindow
set phase "open"
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
tap StoreInventory[7,3]
see "清晨或关店后可加工。"
shot metal_while_open
