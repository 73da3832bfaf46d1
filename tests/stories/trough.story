# Everything that grows gets water, the dirty first, and dung.
shop merchant
add soil
add raw_water
add manure 3
set items.26.state {"fertility": 80, "water": 0}
set next_uid 30
set items.29 {"uid": 29, "kind": "crop", "inventory": "container_26", "x": 0, "y": 0, "quantity": 1, "rotated": false, "inner": "", "state": {"species": "leaf", "progress": 1, "required": 2, "harvests": 0}}
tap StoreInventory[7,3]
tap SoilBulkManage
shot trough
tap BulkWaterAll
see "本次用污水1.00 L"
shot water_plan
tap BulkWaterConfirm
see "已为1个土槽补水"
state items.26.state.water == 24
tap SoilBulkManage
tap BulkFertilizeCurrent
see "动物粪便：消耗2份"
tap BulkFertilizeConfirm
state items.28.quantity == 1

# Who forgets his field is reminded before the night.
set items.26.state.water 0
tap CloseWindow
wait 0.5
tap ShutterRest
see "土槽缺水，0株生长、1株暂停。"
shot dry_field
tap "继续整理"
tap StoreInventory[7,3]

# The plant isn't ripe, and there is no sickle to pull it up.
tap Grid_container_26[0,0]
see "未成熟 · 还需1天。"
shot crop
