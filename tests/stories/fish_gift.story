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
