# An offer is carried off the counter into the shop. Its invoice offers all the rest, and a discount on it.
shop merchant
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set cash 100
drag TableUnit_0 StoreInventory[3,6]
see "购买商品"
see "小计 4"
shot one_bought
tap Wholesale
see "整批"
shot wholesale
tap CustomerConfirm
no "购买商品"
state cash < 70
state customers.0.offers.0.quantity == 0

# A map lies nowhere, and may be let go anywhere, be it on a full box. What is bought with it finds room. He needs no plan that he knows.
set cash 100
set customers.0.offers [{"id": "coat", "kind": "padded_coat", "quantity": 1, "price": 20, "state": {"durability": 100}}, {"id": "map", "kind": "intel", "quantity": 1, "price": 5, "state": {"place": "supermarket"}}, {"id": "plan", "kind": "bp_crate", "quantity": 1, "price": 5, "state": {}}]
wait 5
tap 20,40
set inventories.container_1.size [1,1]
add biscuit 1 crate
drag TableUnit_1 StoreInventory[0,0]
see "已学会"
tap Wholesale
tap CustomerConfirm
no "购买商品"
state customers.0.offers.0.quantity == 0
