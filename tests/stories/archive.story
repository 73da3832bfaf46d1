# A shop that has earned enough is closed for a point, which every later one may spend.
shop farmer
set cash 4400
tap Telephone
tap PhoneOrder
tap Order_bag
tap ConfirmOrder
back
back
set inventories.shop.visitor_loans [{"due": 4, "amount": 20, "contact": "linlan"}]
set inventories.shop.small_orders {"rewards": {"filter_membrane": 1}}
tap ShopSettings
tap ReturnMainMenu
see "第 1 天 · 菜农"
tap MyShops
see "1 家店铺 · 永久补给 0 / 30点"
see "上次经营"
shot archive_one_shop
tap ShopArchive_1
see "要开始经营这家店铺吗？"
shot archive_shop
tap SettleSelectedShop
see "可换点价值 3000"
see "本次获得 +1 永久补给点"
see "电话订的货、借出的钱、没领的谢礼不计入，先收到手或退款，再结算。"
shot archive_settlement
back
see "要开始经营这家店铺吗？"
tap SettleSelectedShop
# What can't be written down hasn't happened.
disk full
tap ConfirmShopSettlement
see "结算未完成，店铺和点数均未改变。"
shot archive_settlement_failed
disk free
tap ConfirmShopSettlement
see "店铺已结算，获得1永久补给点，现有1 / 30点。"
see "这里还没有店铺档案。"
shot archive_settled
tap ArchiveNewShop
tap OpeningNext
see "剩余 9 / 9 点"
back
back
see "选择职业，开始第一天"
tap MyShops
no ArchiveBack

# Four shops fill two pages. The one whose saves are damaged stays listed, and home offers another.
shop merchant
tap ShopSettings
tap ReturnMainMenu
wait 1
shop cook
tap ShopSettings
tap ReturnMainMenu
wait 1
shop hunter
tap ShopSettings
tap ReturnMainMenu
wait 1
shop fisher
tap ShopSettings
tap ReturnMainMenu
see "第 1 天 · 钓鱼佬"
disk damaged
tap ContinueShop
see "存档暂时无法读取，原文件已保留。"
shot home_says_why
restart
no "第 1 天 · 钓鱼佬"
see ContinueShop
tap MyShops
see "1 / 2"
shot archive_four_shops
tap NextShops
see "档案暂时无法读取"
shot archive_damaged_shop
tap ShopArchive_4
see "档案暂时无法读取，无法结算；原文件已保留。"
shot archive_unreadable
tap StartSelectedShop
tap SettleSelectedShop
see "档案暂时无法读取，无法结算；原文件已保留。"
escape
see "2 / 2"
tap PreviousShops
tap ShopArchive_2
tap StartSelectedShop
see "已读取存档并恢复。"
# Home speaks of the shop that he played last, and no longer of the damaged one.
tap ShopSettings
tap ReturnMainMenu
see ContinueShop
no "存档暂时无法读取"
