# The rent was put off once. On its last day 罗老板 comes after the last customer, as he promises in the
# morning, so that goods can still pay for the shop: also when the older bill is settled meanwhile.
shop merchant
set day 7
set cash 100
tap ShutterRest
tap DeferRent
tap ConfirmDeferral
tap "先回店里"
set day 14
set cash 900
tap WeeklyRentNotice
tap CallMerchant
see "罗老板会最后来收货"
wait 4
tap PayPart
tap "确认付款"
see "还差 150。可以整理物资后找收购商筹钱。"
tap LeaveLandlord
tap ShutterExplore
see "今天须结清租金，还差150，22:00前回来开店。"
shot door_on_the_last_day
tap "不装配"
tap NearbyForage
no "今天不能再开店"
back
set minute 1270
tap NearbyForage
see "之后天色已晚，今天不能再开店。"
shot too_long_at_the_door
back
set minute 420
back
set phase "open"
wait 3
tap LeaveLandlord

# He also comes when the game was left before.
restart
tap ContinueShop
wait 4
tap CustomerDialogue
wait 1
hold ShutterLever 0.9
see "罗老板今天还要来收货。"
set customers []
until "直接拿给我" 12
wait 3
shot buyer_on_the_last_day
tap CustomerDialogue
tap CustomerBell
wait 3

# Once the shop is closed, he can't be had any more. The lever speaks of the rent first.
hold ShutterLever 0.9
see "今晚须结清的租金还差150。"
see "打电话点「关系」「租约」，还能找罗老板。"
shot closing_short_of_the_rent
tap Telephone
tap PhoneRelations
tap RelationshipLease
see CallMerchant
tap LeaveLandlord
hold ShutterLever 0.9
wait 5
tap WeeklyRentNotice
see "还差 150。今天不再开门，可以回收闲置设施凑钱。"
no CallMerchant
shot too_late_for_the_buyer

# An order can still be cancelled. With the rent at hand, the night warns as it always does.
tap LeaveLandlord
set cash 300
tap Telephone
tap PhoneOrder
tap Order_bag
tap ConfirmOrder
back
back
tap WeeklyRentNotice
see "还差 150。今天不再开门，可以打电话取消订单，或回收闲置设施凑钱。"
tap LeaveLandlord
tap Telephone
tap PhoneOrder
tap PhoneOrderRecords
tap Cancel_bag
back
back
set survival.injured true
wait 1
tap ShutterRest
see "应缴租金 150"
see "伤口还没包扎"
shot warnings_under_the_rent
