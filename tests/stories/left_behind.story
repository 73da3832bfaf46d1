# What lies on the ground keeps him from going on to another place, until he has taken it or given it up.
shop merchant
set exploration.location "homes"
wait 1
tap SearchPoint_homes_0_courtyard_1
tap SearchPointConfirm
wait 8
tap AbandonFinds
see "放弃后无法找回"
shot giving_up_finds
tap "取消"
tap AbandonFinds
tap "确认"
wait 1
state exploration.pending == []
no AbandonFinds
