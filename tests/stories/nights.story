# The first night is seen whole, the next ones can be skipped. Nothing else happens meanwhile.
shop merchant
tap ShutterRest
see "第1天 → 第2天"
shot rest_confirmation
back
no "休息到明天？"

tap ShutterRest
tap "关灯休息"
wait 1
no "跳过"
no "休息"
shot dusk
wait 2.5
shot night
back
until "第2天，天亮了。" 3
wait 1.2
shot dawn
wait 2
state day == 2
see "休息"
shot second_morning

tap ShutterRest
tap "关灯休息"
until "跳过"
shot skippable_night
tap "跳过"
see "第3天，天亮了。"
wait 0.9
no "天亮了"
state day == 3
restart
tap ContinueShop
state day == 3
see "第 03 天"
