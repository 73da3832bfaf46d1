# What travels between the warehouse and the shop is laid out first: all at once, chosen one by one, or carried.
shop merchant
set cash 8000
tap Telephone
tap "工厂管理"
tap "支付6000，接手产业园"
add feed 3 factory_warehouse
add luncheon_meat 2 factory_warehouse
add feed 2
tap "共享厂库"

# A stack joins another one whole. It fades where it lies, and both stay.
tap "预选到店"
see "已预选5件，确认发货后次日送达"
see "尚未发货5件 · 次日合并入库"
shot to_the_shop
tap "整理"
see "请先发货或重置预览，再整理厂库。"
tap DispatchReset
see "拖动或预选物资，确认后次日送达"

tap "多选"
tap WarehouseGrid[1,0]
tap WarehouseGrid[2,0]
tap DispatchShopGrid[0,0]
see "此物品不参与调度"
see "多选 2"
shot dispatch_chosen
tap "选中到店"
see "已预选2件，确认发货后次日送达"
tap DispatchSend
see "包裹1"
tap "包裹1"
tap "内容2"
see "午餐肉罐头 ×2 → 小卖部"
back
back
back
see "工厂管理 · 我的产业园"

tap "共享厂库"
tap "扩容"
see "48格 → 72格"
shot warehouse_upgrade
tap "支付 600"
see "厂库已经扩容。"
see "厂库8×9"
state cash == 1400
