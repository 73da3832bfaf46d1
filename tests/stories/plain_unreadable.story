# A save that can't be read waits untouched until the player agrees to start over.
plain
tap Rest
tap "确认休息"
tap "知道了"
plain off
disk damaged
plain
see "没有可读取的有效存档"
shot plain_unreadable
tap OpenShop
see "当前不能安全保存，请先处理存档提示。"
tap Save
restart
see "没有可读取的有效存档"
tap Restart
see "确认后会用第 1 天的新店铺替换当前进度。"
tap "取消"
restart
see "没有可读取的有效存档"
tap Restart
tap "确认"
see "新店铺准备好了。"
see "已保存 · 第 1 天"
restart
see "第 1 天 · 清晨 · 现金 150"
no "没有可读取的有效存档"

# With a full disk he reads why he can't go yet, also out in the town, and may go all the same.
set exploration.location "homes"
wait 1
disk full
close
see "存储空间不足"
shot plain_exit_with_a_full_disk
tap "继续游玩"
no ExitUnsaved
close
tap "不再保存，直接退出"
restart
disk free
see "居民区"
