# The window as a whole: its menu, its pages, and how it closes.
tap "今晚"
tap "盘点 · 天亮以后"
tap "熄灯"
see "只听见雨声"
no "点上灯"
shot dark
tap "今晚"
back
no "点灯"
tap "今晚"
tap "点灯"
see "亮堂多了"

tap "画板"
see "月光小店"
no "镜中"
shot drawings
swipe 240,600 0 -500
wait 2
see "镜中"
shot frames

# The system takes the window away and gives it back.
blur
focus
sleep

close
see "放到明天也行"
escape
no "放到明天也行"
tap "柜台"
tap Close
tap "再理一会儿"

restart
see "雨下了一夜"
no "只听见雨声"
close
tap "打烊"
