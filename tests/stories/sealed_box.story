# A sealed box in the warehouse keeps what it holds until there is room for it.
shop factory_owner
add salvage_box 1 factory_warehouse
set items.17.state {"box_version": 1, "box_seed": 8, "box_day": 1}
add luncheon_meat 37 factory_warehouse
tap Telephone
tap "工厂管理"
tap "共享厂库"
shot full
tap WarehouseGrid[2,1]
shot box
tap "打开盲盒"
see "空间不足，请整理后再打开；盲盒已保留。"
state items.17.kind == "salvage_box"
tap "返回厂库"
set items.18 null
set items.25 null
set items.26 null
tap WarehouseGrid[2,1]
tap "打开盲盒"
see "盲盒已打开，物资已放入厂库。"
state items.17 == null
state items.55.kind == "water_bucket"
shot opened
