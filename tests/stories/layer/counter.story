# A guest asks for the lamp. What he says appears letter by letter.
no "卖不卖"
until "卖不卖" 3
tap "不卖"
until "留着照路"
tap "卖给他"
see "收入 ¥186"
no "×2"

# What can't be done presses nothing, and says why to a finger that stays.
hold "卖给他" 1
see "灯已经卖了"
hold "送礼" 1
see "明天再来"
no "灯已经卖了"
wait 2
no "明天再来"

# Only the part of a text that is a link answers.
tap "打听到"
no "夜里有光"
tap "河对岸的仓库"
see "夜里有光"

tap ShopName
type 月光小店，夜里也亮着灯
enter
see "招牌换成了“月光小店，夜里也亮着灯”"

hold More 0.8
see "17 件"
tap Target
see "后院棚子，靠窗的那一排铁架"
shot menu
tap "装备柜 #3"
see "材料箱 #7"
tap "药品箱 #21"
no "材料箱 #7"
see "17 件货送到药品箱 #21"

swipe Volume -200 0
no "65"
tap "买保险"
see "买保险：开"
tap "自动送店"
no "自动送店："
tap Music
see "音乐：关"

# The truck loads as long as it is held.
hold Load 0.5
no "装满了"
hold Load 0.6
see "货车装满了"
shot counter
