# A second machine: what was agreed to is what is paid, and then the factory makes twice as much.
shop merchant
set cash 13000
tap Telephone
tap "工厂管理"
tap "支付6000，接手产业园"
tap Factory_cannery
tap "＋设备"
shot machine_offer
set cash 6500
tap BuyEquipment
see "设备报价已变化，请重新确认。"
shot changed
tap BuyEquipment
see "设备已添置"
see "每日产量 20罐"
state cash == 500
shot two_machines

# The number is stepped down and up, or said.
tap TargetLess
until "每日产量 19罐"
tap TargetMore
until "每日产量 20罐"
wait 0.5
tap TargetAmount
until "每日生产批数：0～20。每批产1罐。"
shot target
tap TargetCount
type 5
tap "确认"
until "每日产量 5罐"
shot five
tap "停产"
until "已暂停 · 免工资，维护照收"
tap "开工"
until "运行中"
tap AutoDelivery
until "成品自动送店已开启"
until "成品自动送店：开启"
shot cans_delivered
tap FactoryHelp
shot factory_help
back
until "生产管理"
restart
tap ContinueShop
state inventories.shop.industry.factories.cannery.target == 5
state inventories.shop.industry.factories.cannery.auto_home_delivery == true
