# Nobody plays before he has agreed, has the newest version and is signed in.
see "隐私政策"
shot gate_consent
back
close
see AcceptPrivacy
no "Pelorin ·"
tap AcceptPrivacy
see "正在检查更新"
shot gate_update
tap "没有网络"
see "请检查网络后重试。"
shot gate_no_network
tap "重新检查"
tap "已是最新"
see "正在认证"
tap "还能玩一分钟"
see NewShop

# His time is over in the middle of a day: what he has done is saved first.
shop merchant
set cash 777
tap ShopSettings
wait 61
see "今天的游玩时间已用完。"
see "当前进度已保存。"
shot gate_shut
tap "重新认证"
tap "停用"
see "账号已停用。"
# However many reasons it gives, the way out stays in sight.
no "重新认证"
shot gate_shut_for_good
tap "保存并退出"

# He has agreed already.
restart
see "正在检查更新"
tap "已是最新"
tap "通过"
tap ContinueShop
see "777"
close
see "准备打烊？"
