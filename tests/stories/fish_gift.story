# In the tackle shop the fisherman takes a fish for a present.
shop fisher
tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
back
back
set exploration.location "fishing_station"
catch crucian 1500
tap StationWorldMap
tap MapLocate
tap MapLocateTarget_merchant_fisher
wait 0.5
tap Travel_merchant_fisher
wait 0.5
tap DepartMerchant
until SkipJourney
tap SkipJourney
until MerchantShelf
wait 1
shot tackle_shop
tap AskFisher
see "老韩的钓鱼课"
back

# The fish that he has asked for counts only when he buys it.
set inventories.shop.fishing_bond {"version": 2, "target_species": "spotted_scat", "started_day": 1, "visit_due": 4, "batch": 1, "bait_left": 3, "bait_ready": true, "bait_due": 4, "completed_day": 0, "rod_presented": false, "rod_claimed": false}
set items.16.state.species_id "spotted_scat"
tap GiveFish
tap "金钱鱼"
see "等他到店里来买才算数，送了不算"
shot fish_gift_asked_for
tap "取消"
set items.16.state.species_id "crucian"
tap "返回地图"
tap EnterStore
tap GiveFish
see "老韩好感 5 / 100"
see "价值 46.63 · 预计好感 +3"
shot fish_gifts
tap "鲫鱼"
shot fish_gift_question
disk full
tap "送给老韩"
see "未送出"
disk free
tap "鲫鱼"
tap "送给老韩"
see "老韩好感 8 / 100"
see "老韩收下了鱼，好感 +3。"
see "随身背包里还没有鱼"
shot fish_given
tap GiftBackToStation
