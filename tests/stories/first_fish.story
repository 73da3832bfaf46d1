# A fish of a pound and a half comes home in the bag, and into the pot.
shop fisher
add fishing_cork
tap StoreInventory[6,2]
tap TackleSlot_1
tap Fit_cork
back
tap PlayerStatus
tap StatusFishingRod
tap RodManagerEquip_14
back
back
set exploration.location "fishing_station"
catch crucian 1500
state survival.stamina == 77
state items.15.quantity == 9
state items.14.state.fishing_tackle_uses.0 == 19
tap StationBackpack
shot fish_in_bag
back
tap RouteReturn
tap "回家"
tap "是"
tap SkipJourney
until ShutterExplore
tap StoreInventory[0,0]
shot fish_in_box
tap Grid_container_1[0,0]
see "巨大 · 常见 · 42.9 cm"
see "可食部分 810 kcal"
see "可剔出鱼肉 750 g"
shot fish_page
tap TransferItem
see "选择目的地"
no "鱼获暂存"
shot fish_destinations
back

# For food that somebody has booked only its meat counts, and the notebook says so in time.
set day 7
set inventories.shop.small_orders.active [{"booking": true, "contact": "ahe", "customer": "7_0", "due": 10, "focus": "", "given": 0, "id": "small_7_ahe", "issued": 7, "kind": "biscuit", "lines": [{"category": "food", "durability": 0, "given": 0, "kind": "biscuit", "mode": "kcal", "needed": 6000}], "needed": 6000, "paid": 0, "reward": "", "reward_count": 0, "tier": "small"}]
tap DeskBook
tap BookTab2
tap BookSmallOrders
see "整鱼不计入，开店前剔成鱼肉才能卖。"
shot fish_booked
back
back
tap Grid_container_1[0,0]
disk full
tap ProcessFish
see "存储空间不足"
disk free
tap ProcessFish
see "鱼已处理"
shot fish_meat
state items.18.state.mass_g == 400
state items.21.state.mass_g == 50
