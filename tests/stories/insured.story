# He insures the knife in his hand and sells it on the way. After a lost fight only the bag comes back.
shop merchant
tap ShutterExplore
tap PrepareOuting
tap LocationLoadoutHand0
tap "选择装备"
tap LocationLoadoutItem25
tap "左手携带"
tap ConfirmLocationLoadout
tap Travel_market
tap LocationInsurance
tap DepartSelected
until RouteWorldMap
state exploration.insurance.premium == 19
set items.25 null
set exploration.battle ["homes", 5, 8]
until StartFight
see "战败会丢包内物资和没投保的装备。"
set exploration.battle.health 1
tap StartFight
until HomecomingPlaque 60
see "投保的只剩背包，空背包已带回。"
shot insured
