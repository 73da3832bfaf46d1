# Goods go into a crate, and the crate gets a number.
tap StoreInventory[0,0]
see "储物箱"
drag StoreInventory[1,3] Grid_container_1[0,0]
state items.20.inventory == "container_1"
shot crate
tap ContainerManage
shot crate_management
tap ContainerNumber
tap BoxNumberInput
tap BoxNumberKey_0
tap BoxNumberKey_1
shot crate_number
tap SaveBoxNumber
see "箱子编号已保存：01"
see "数字标签 · 01"
tap ContainerManagementBack
tap CloseWindow
no Window_container_1
see "01"
shot crate_labelled
restart
see "01"
