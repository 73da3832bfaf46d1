# What a customer offers is explained before it is bought, in the numbers of this very thing.
shop merchant
set phase "open"
set customers.0 {"demand": {}, "offers": [{"id": "bucket", "kind": "water_bucket", "quantity": 1, "price": 9, "state": {}}, {"id": "ration", "kind": "meal", "quantity": 2, "price": 9, "state": {}}, {"id": "filter", "kind": "filter", "quantity": 1, "price": 30, "state": {}}, {"id": "crate", "kind": "crate", "quantity": 1, "price": 90, "state": {}}]}
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
wait 4
tap TableUnit_0
see "0.00 L / 6.00 L · 空容器"
shot offered_bucket
tap "知道了"
tap TableUnit_1
see "使用效果：食用：体力 +35，最多恢复至100；每日最多食用3份。"
see "每份 700 kcal"
shot offered_ration
back
tap TableUnit_2
see "剩余过滤次数 6"
shot offered_filter
tap "知道了"
tap TableUnit_3
see "设施 · Lv.1"
shot offered_crate
tap 20,700
no "知道了"
