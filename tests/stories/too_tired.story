# Whoever meets somebody with his last strength runs home. He reads that before the fight, and why he is back.
shop merchant
set day 12
set weekly.bills []
tap ShutterExplore
tap "不装配"
set survival.stamina 11
tap MapLocate
tap MapLocateTarget_hardware
tap Travel_hardware
tap DepartSelected
until SkipJourney
tap SkipJourney
until StartFight
see "体力耗尽：开战后会自动尝试撤退回家。"
shot too_tired
tap StartFight
until "五金街 · 体力耗尽，已撤离" 60

# A scavenger gets away at once: he isn't back at his door without a word.
restart
shop scavenger
set day 12
set weekly.bills []
tap ShutterExplore
tap "不装配"
set survival.stamina 11
tap MapLocate
tap MapLocateTarget_hardware
tap Travel_hardware
tap DepartSelected
until SkipJourney
tap SkipJourney
until "五金街 · 体力耗尽，已撤离"
shot back_at_once
tap ResultHome
until ShutterExplore
