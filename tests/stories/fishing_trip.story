# To the lake, first without a rod and then with it; the fisherman there teaches once.
shop fisher guided
tap GuideSkip
tap ShutterExplore
tap "不装配"
tap MapLocate
tap "湖湾渔站"
wait 0.5
tap Travel_fishing_station
shot fishing_place
tap DepartFishingStation
see "您没有携带鱼竿，是否继续前往？"
tap "返回准备"
tap StationPrepareLoadout
tap LocationRod
tap RodManagerEquip_14
see "鱼竿已装备。确定装备后保存。"
back
see "鱼竿 · 林哨"
shot fishing_packed
tap ConfirmLocationLoadout
wait 0.5
tap Travel_fishing_station
until DepartFishingStation
tap DepartFishingStation
wait 1.5
tap SkipJourney
until "老韩的钓鱼课"
see "你已有1根鱼竿，不用为了听课再买一根。"
shot fishing_lessons
tap HanGuideNext
see "已装备本次能用的鱼竿。"
tap HanGuideSkip
see "07:40  ·  体力 87 / 100"
shot fishing_station
restart
tap ContinueShop
until StationStartFishing
wait 1
no HanFishingGuide
tap StationFishingGuide
see "1 / 5"
back
tap StationWorldMap
no StationStartFishing
see "当前位置：湖湾渔站"
back
see StationStartFishing

# Its card goes with the place.
set exploration.location "homes"
until RouteBackpack
no StationStartFishing
