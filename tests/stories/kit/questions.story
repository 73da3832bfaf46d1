# Each question is answered once, and only by its own buttons.
tap "答问题"
tap "丢弃撬棍"
see "⚠  丢弃撬棍"
see "确认丢弃这件物品"
shot question
tap 240,40
see "⚠  丢弃撬棍"
back
no "⚠  丢弃撬棍"
tap "删除店铺"
see "确认撤退"
tap "×"
tap "外出准备"
see "不装配"
tap "装配"
no "⚠"

# What is left behind is lost, unless it is kept.
tap "离开仓库"
see "⚠  还有物资没带走"
shot finds_left
tap "放弃并离开"
tap "先回家"
see "离开后会保留"
tap "取消"

# What he looks into while he is out stays as it was when it opens again.
tap "看身体"
tap "歇一会儿"
see "62 / 100"
shot field_modal
tap 240,40
no "62 / 100"
tap "看身体"
see "已经休息过了。"
back
no "62 / 100"

tap "看完了"
see "取消。"

# Lists that are longer than the window.
tap "答问题"
tap "野外 · 第 1 页"
shot field
tap "野外 · 第 3 页"
tap "手册 · 第 1 页"
shot paper
escape
see "野外 · 第 3 页"
