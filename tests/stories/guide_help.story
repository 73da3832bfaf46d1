# While the lever glows, the telephone can be used and closed again; a full disk closes nothing to the player.
shop farmer guided
wait 2
tap Telephone
shot guide_phone
no GuideCard
tap PhoneOrder
tap PhoneBack
tap PhoneShop
tap PhoneBack
tap PhoneMessages
tap PhoneBack
tap PhoneGuideHelp
see "当前：开张第一单"
shot guide_help
tap PhoneBack
tap PopupClose
wait 1
see GuideCard
disk full
hold ShutterLever 0.9
wait 8
tap 240,500
wait 5
see "保存未成功，引导暂未推进；"
tap StoreInventory[0,0]
see ContainerManage
wait 0.5
shot guide_disk_full
disk free
tap CloseWindow
wait 4
no "保存未成功"

# Put away by the way back, which first closes what is open.
back
wait 0.5
no GuideCard
see "引导已收起"
state inventories.shop.tutorial.active == false
tap Telephone
tap PhoneGuideHelp
tap ResumeGuide
wait 1
see GuideCard
back
wait 5
