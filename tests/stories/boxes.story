# Goods go into a crate, and the crate gets a number.
shop merchant
tap StoreInventory[0,0]
see "储物箱 Lv.1"
drag StoreInventory[1,3] Grid_container_1[0,0]
state items.20.inventory == "container_1"
shot crate
tap ContainerManage
shot crate_management
tap ContainerNumber
tap BoxNumberInput
type 1
tap BoxNumberKey_backspace
tap BoxNumberKey_0
tap BoxNumberKey_1
shot crate_number
tap SaveBoxNumber
see "箱子编号已保存：01"
see "数字标签 · 01"

# The rest of the floor goes in by itself, as far as it fits, and comes out again by hand.
tap CollectStorage
tap ContainerManagementBack
see "储物箱 · 01 Lv.1"
shot crate_full
drag Grid_container_1[0,0] StoreInventory[1,8]
state items.20.inventory == "shop"
tap CloseWindow
no Window_container_1
restart
tap ContinueShop
see "01"

# What lies in it is sold straight out of it: the window leaves the counter free.
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
tap StoreInventory[0,0]
drag Grid_container_1[1,0] TradeCounter
see CounterSaleSlot_0
shot sold_out_of_a_box
