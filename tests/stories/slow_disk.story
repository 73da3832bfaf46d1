# A phone takes a while to keep what was saved. Nobody waits for it, and who leaves finds everything as it was.
shop merchant
disk slow
drag StoreInventory[0,0] StoreInventory[5,4]
drag StoreInventory[5,4] StoreInventory[3,6]
state items.1.y == 6
restart
tap ContinueShop
state items.1.y == 6

# In the end it may be unable to keep it.
disk failing
drag StoreInventory[3,6] StoreInventory[5,4]
until RetrySaveNotice
disk free
shot not_kept
tap RetrySaveNotice
see "进度已保存。"
no RetrySaveNotice

# Out in the town he reads it there, and nothing more happens that it wouldn't keep.
set exploration.location "homes"
wait 1
disk failing
tap SearchPoint_homes_0_courtyard_1
tap SearchPointConfirm
until CloseSearchLoot
tap CloseSearchLoot
until RetryOutingSave
shot not_kept_in_town
tap RetryOutingSave
see RetryOutingSave
disk free
tap RetryOutingSave
see "进度已保存。"
no RetryOutingSave

# Nor does a fight go on.
restart
shop merchant
set exploration.battle ["homes", 1, 8]
tap StartFight
disk failing
until "重试未完成的操作"
see "存档校验失败，上一份有效存档仍保留。"
disk free
tap "重试未完成的操作"
until "暂停"
no "重试未完成的操作"
