# What a closed shop was worth is packed by the next one: ordinary supplies only, which then come in boxes.
shop farmer
set cash 4100
tap ShopSettings
tap ReturnMainMenu
tap MyShops
tap ShopArchive_1
tap SettleSelectedShop
tap ConfirmShopSettlement
tap ArchiveNewShop
tap Job_guard
tap OpeningNext
see "剩余 9 / 9 点"
see "基础8点 + 永久1点"
shot luggage_with_a_point_more
tap Supply_bandage
tap AddSupply
tap OpeningSupplyGroup_special
tap Supply_cat
tap AddSupply
tap Supply_letter
tap AddSupply
see "已选 0份"
tap Supply_sign
tap AddSupply
see "剩余 0 / 9 点"
tap ConfirmSupplies
see "携带物 · 9 / 9 点"
tap BeginOpening
state items.16.kind == "bandage"
state items.16.inventory == "container_1"
shot packed_in_a_box
