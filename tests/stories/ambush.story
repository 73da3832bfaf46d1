# Somebody waits where he arrives. What he taps meanwhile on the map that he has left doesn't follow him.
shop merchant
set day 6
until ShutterExplore
set minute 780
tap ShutterExplore
tap "不装配"
tap MapLocate
tap MapLocateTarget_market
tap Travel_market
tap DepartSelected
until SkipJourney
tap SkipJourney
until EncounterWarning
wait 0.4
tap 56,90
until "战前准备"
shot ambush
no MapLocator
tap StartFight
until CombatPage
