# A question mark on the counter explains the shop. A tap anywhere closes that, and does nothing else.
shop merchant
hold ShutterLever 0.3
see "长按拉杆"
tap ShopHelp
no "长按拉杆"
see "长按开店 / 打烊"
see "结算当天 · 恢复体力"
see "点击任意位置关闭"
shot help
tap 428,28
no "点击任意位置关闭"
no "设置还没有准备好。"
tap ShopHelp
back
no "点击任意位置关闭"

# The game stands still meanwhile: who has come in waits with what he wants to say.
set phase "open"
set customers.0.social {"greeted": true, "speech": ["好。"], "speech_index": 1}
tap TradeCounter
see CustomerRelationship
set customers.0.social {"speech_index": 0}
tap 18,326
no CustomerRelationship
see "打烊后休息，清晨可外出"
no "结算当天 · 恢复体力"
wait 5
no CustomerDialogue
shot help_while_open
enter
see CustomerDialogue

# Nothing stands before what it points at: open boxes step aside, and come back.
set phase "evening"
tap StoreInventory[0,0]
tap 12,325
shot help_over_a_box
wait 1
tap 12,325
see CloseWindow
shot box_after_help
