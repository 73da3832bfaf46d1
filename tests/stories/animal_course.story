# Whoever asks for it learns to care for his animals: the cage, its care, the feeder, the bed, and what they leave.
shop merchant
add cage
add rat 1 cage
set items.27.state {"sex": "male", "age": 3, "life_age": 3, "growth": 3, "weight_g": 400, "traits": []}
add feed
tap Telephone
tap PhoneGuideHelp
tap LearnAnimalCare
wait 1
see "进入动物照料管理入口。"
shot care_entry
tap AnimalManage
wait 1
see "点开投食器"
shot care_feeder
tap Device_feeder
wait 2
shot care_food
drag StoreInventory[9,3] Grid_feeder_26[0,0]
wait 1
see "选「投喂」"
shot care_feeding
tap FeedConfirm
wait 1
see "先照常开店吧。"
shot care_fed
hold ShutterLever 0.9
until CustomerDialogue
wait 3
tap 20,40
wait 3
tap 20,40
wait 3
tap 20,40
no CustomerDialogue
wait 0.5
shot care_shop
hold ShutterLever 0.9
see "位客人待接待。"
shot care_others_wait
hold ShutterLever 0.9
until "走现有的过夜流程" 12
wait 1
shot care_bed
tap ShutterRest
tap ConfirmRest
until "第 02 天" 12
wait 12
see "看看有什么产物"
shot care_morning
tap manure_bin
wait 1
see "把产物拖进店里"
shot care_products
drag Grid_manure_bin_26[0,0] StoreInventory[0,5]
until "基本操作就这些，有事点现有电话求助。" 3
state inventories.shop.tutorial.active == false
shot care_learnt
