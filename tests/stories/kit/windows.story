# A window is moved by its title, and can be pulled back by what is left of it.
tap "看店铺"
tap "炉灶"
shot stove
swipe "炉灶 Lv.2" 900 900
see "露出 64 × 48"
shot corner
swipe 440,830 -160 -520
see "快速添加"
no "露出 64 × 48"

# Its other parts don't move it, and what lies there is pressed.
swipe "所需材料" 0 300
see "快速添加"
swipe "炉灶 Lv.2" -900 0
see "露出 64 ×"
tap "炉灶"
see "快速添加"

# One that has to stay inside does.
tap "电话"
swipe "电话" 0 900
see "扩建仓库"
shot phone
