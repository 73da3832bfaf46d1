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
