# The game begins at home, a shop goes on where it was left, and nothing ends without a question.
see "选择职业，开始第一天"
tap MyShops
no ClosePopup
back
see "准备打烊？"
see "退出游戏"
tap CancelExit
shop merchant
set cash 777
close
see "保存并退出"
back
no "准备打烊？"
restart
see "第 1 天 · 小卖部店主"
shot home
tap ContinueShop
see "已读取存档并恢复。"
see "777"
close
tap ConfirmExit
restart
see ContinueShop
