# The shop in the morning, before it opens.
tap "看门口"
see "休息"
see "门口"
shot doorway_closed
tap "半开"
tap "按铃"
wait 2
shot doorway_half
