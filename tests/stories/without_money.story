# Some come without money. One begs, and gets a biscuit, but not the one that is packed for the road.
shop merchant
set items.11 {"inventory": "container_2", "x": 0, "y": 0}
set day 3
set phase "open"
set cash 30
add jerky
add canned_meat
add apple
set customers.0.visit_event.type "beg"
until CustomerDialogue
wait 3
tap 20,40
tap TradeCounter
see "给一口吃的"
wait 2
shot beggar
tap "送出"
see "给一口吃的"
tap "下一页"
see "2 / 2 页"
tap "苹果"
tap "上一页"
tap "压缩饼干"
see "✓ 压缩饼干"
tap "送出"
no "给一口吃的"
state items.11.quantity == 1
state items.12 == null
state cash == 30
state customers.0.visit_event.done == true
wait 2
shot beggar_thanks

# Another borrows, as long as there is enough.
set customers.0.visit_event.type "loan"
wait 3
tap 20,40
tap TradeCounter
wait 2
shot borrower
tap "借出20"
shot lent
state cash == 10
hear transaction_coin
set customers.0.visit_event.type "loan"
wait 3
tap 20,40
tap TradeCounter
tap ConfirmVisitorEvent
state cash == 10
tap "婉拒"
no "借点周转钱"
state cash == 10

# The third swaps. What is carried to him is what he may get.
set customers.0.visit_event.type "barter"
set customers.0.visit_event.deal {"need": "water", "goods": {"soap": 2}}
set customers.0.offers [{"id": "barter_soap", "kind": "soap", "quantity": 2, "price": 9, "state": {}}]
wait 3
tap 20,40
drag StoreInventory[5,3] TradeCounter
see "想要干净饮用水"
tap "确认交换"
wait 2
shot swap
tap "再想想"
no "想要干净饮用水"
drag StoreInventory[8,1] TradeCounter
see "✓ 食用水"
tap "确认交换"
state items.24.quantity == 4
state items.10 == null
state cash == 10
wait 1
shot swapped
