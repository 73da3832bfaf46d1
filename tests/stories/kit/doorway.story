# The shop before it opens.
tap "看店铺"
tap "门口"
see "休息"
see "门口"
tap "长按"
shot closed_morning
tap "傍晚"
shot closed_evening
tap "傍晚"

# The shutter rises, and somebody comes in.
tap "拉门"
wait 0.8
shot opening
wait 0.8
no "休息"
tap "按铃"
wait 0.1
shot walking_in
wait 2
shot customer_morning
tap "按铃"
wait 4
tap "黄昏"
shot customer_dusk
tap "傍晚"
tap "按铃"
wait 4
shot customer_evening
tap "半开"
shot half_open

# Every sale is seen.
tap "钱120"
wait 0.2
see "+120"
shot gain
tap "钱-20"
wait 0.2
see "−20"
no "+120"
shot loss
wait 1
no "−20"
tap "钱1500"
wait 0.2
shot large_gain
tap "钱1234567890"
wait 0.2
shot larger_than_any
tap "离开"

# Everybody shuts his own eyes.
tap "客人"
shot open_eyes
tap "眯眼"
shot half_shut_eyes
tap "闭眼"
shot shut_eyes
