# The question whether to end the game lies over everything, and what lies below stays as it is.
tap MenuCredits
close
see "退出游戏"
shot exit_at_home
back
no "准备打烊？"
see NewShop

shop merchant
tap ShopSettings
close
see "准备打烊？"
shot exit_over_the_settings
back
no "准备打烊？"
see "总音量"
tap SettingsDone

# During a sale.
hold ShutterLever 0.9
wait 4
tap CustomerDialogue
wait 3
tap CustomerDialogue
wait 3
tap CustomerDialogue
drag StoreInventory[6,0] 240,285
tap CounterNegotiate
close
see "准备打烊？"
shot exit_during_a_sale
tap CancelExit
no "准备打烊？"
see QuickSaleAtInvoicePrice
tap QuickSaleAtInvoicePrice
see "成交，结果已保存。"

# Who closes the window again has answered. But nothing can be written: the shop stays open, and he is told why.
# He may leave all the same.
disk full
close
no ExitUnsaved
close
see "未退出：存储空间不足"
see "保存并退出"
shot exit_with_a_full_disk
tap ExitUnsaved
restart
disk free
tap ContinueShop
state basket == {}
set phase "evening"

# The lease has ended.
set day 14
set weekly.deadline 14
set cash 80
wait 1
tap ShutterRest
tap "结束当天 · 经营失败"
wait 4
see "租约终止"
close
see "准备打烊？"
shot exit_after_the_lease
back
no "准备打烊？"
see "租约终止"
close
tap ConfirmExit
restart
see ContinueShop
