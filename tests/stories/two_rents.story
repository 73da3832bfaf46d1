# The first rent is still owed, and the second comes tomorrow: the buyer's invoice tells what both still take.
# Who leaves the game meanwhile finds him at the counter again.
shop merchant
set day 7
set cash 100
tap ShutterRest
tap DeferRent
tap ConfirmDeferral
tap "先回店里"
set day 13
set cash 300
set phase "open"
set customers []
until "直接拿给我" 12
restart
tap ContinueShop
until "直接拿给我" 12
wait 3
tap CustomerDialogue
tap CounterNegotiate
see "距缴清租金还差 750"
tap ChooseMore
tap StoreInventory[6,0]
tap CounterNegotiate
tap All
see "距缴清租金还差 350"
tap ConfirmSale
until "400给你"
wait 3
tap CustomerDialogue

# Once he was sent off, only the player calls him back.
tap CustomerBell
wait 3
see "今日已接待完"
wait 3
no "货单"
