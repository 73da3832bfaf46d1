# A farmer's shop was closed for a point, and a merchant's goes on. One copy of the record of closed shops is
# enough: nobody is asked anything.
shop farmer
set cash 4100
tap ShopSettings
tap ReturnMainMenu
tap MyShops
tap ShopArchive_1
tap SettleSelectedShop
tap ConfirmShopSettlement
see "获得1永久补给点"
tap ArchiveBack
shop merchant
set cash 777
tap ShopSettings
tap ReturnMainMenu
disk damaged ledger 0
restart
see "第 1 天 · 小卖部店主"
no OpenShopsAgain
disk damaged ledger 1
restart
no OpenShopsAgain
tap MyShops
see "1 家店铺 · 永久补给 1 / 30点"
tap ArchiveBack

# With both damaged everything is shut, until he has been told what it means and agrees.
disk damaged ledger
restart
see "结算记录无法读取"
no ContinueShop
shot shut
plain
see "结算记录无法读取"
see OpenShopsAgain
plain off
tap OpenShopsAgain
see "永久补给点从0开始"
shot asked
tap KeepLedger
no ContinueShop
tap NewShop
see "新店也开不了"
tap KeepLedger
tap OpenShopsAgain
tap BeginLedgerAnew
no "结算记录"
see "第 1 天 · 小卖部店主"
shot open_again
tap MyShops
see "2 家店铺 · 永久补给 0 / 30点"
tap ArchiveBack
restart
tap ContinueShop
state cash == 777
tap ShopSettings
tap ReturnMainMenu

# What was paid for the farmer's shop is gone with the record. So it can be closed again, and pays once.
tap MyShops
tap ShopArchive_1
tap SettleSelectedShop
see "累计 0 → 1 点"
tap ConfirmShopSettlement
see "1 家店铺 · 永久补给 1 / 30点"
