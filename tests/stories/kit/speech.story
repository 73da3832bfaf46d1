# Speech appears letter by letter, and at once for who taps it.
tap "看店铺"
wait 0.5
see "掌柜的"
no "卖不卖"
shot speech
tap "掌柜的"
see "不用找了"

# A badge tells what it means until something else is touched, or its window closes.
tap "炉灶"
tap "贪吃"
see "食量增加"
shot badge
tap "多产"
no "食量增加"
see "多下一枚蛋"
tap "鱼汤"
no "多下一枚蛋"
back

tap "仓库"
see "铁门虚掩着"
shot place
