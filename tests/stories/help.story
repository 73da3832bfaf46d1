# A question mark explains the shop. The game stands still meanwhile, and a tap anywhere goes back to it.
tap ShopHelp
see "长按开店 / 打烊"
see "结算当天 · 恢复体力"
see "点击任意位置关闭"
shot help
tap 428,28
no "点击任意位置关闭"
no "设置还没有准备好。"

hold ShutterLever 0.9
until CustomerDialogue
tap 20,400
until "议价"
