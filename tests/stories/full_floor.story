# He has haggled for rope and soap, and there is room for one of them. The floor is tidied, and the price stays.
shop merchant
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0, "temper": "easy"}
set customers.0.offers [{"id": "rope", "kind": "rope", "quantity": 1, "price": 40, "state": {}}, {"id": "soap", "kind": "soap", "quantity": 1, "price": 60, "state": {}}]
set cash 500
set inventories.shop.size [10,5]
add scrap
add scrap
add scrap
add scrap
add scrap
add scrap
add scrap
drag TableUnit_0 StoreInventory[9,4]
tap Wholesale
tap CustomerNegotiate
tap OfferLess
tap OfferLess
tap SubmitCustomerOffer
see "讲价调整  −8"
tap CustomerConfirm
see "接收位置放不下这批货。"
no ObjectPopup
see "还没付钱 · 点「议价」"
shot no_room_for_it
tap OrganizeShop
tap OrganizeFloorOnly
see "地面已整理"
drag CounterSaleSlot_0 StoreInventory[9,4]
see "讲价调整  −8"
tap CustomerConfirm
state cash == 420

# Who doesn't want a thing after all reads that, and not that anything has changed.
set customers.0.offers [{"id": "rope", "kind": "rope", "quantity": 1, "price": 40, "state": {}}]
wait 5
tap 20,40
drag TableUnit_0 StoreInventory[8,4]
tap CustomerNegotiate
tap OfferLess
tap SubmitCustomerOffer
tap PopupClose
see "没有成交，谈好的 33 作废，还能再谈 1 次。"
