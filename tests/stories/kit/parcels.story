# A tap presses once.
tap "包裹 3 号"
see "3 号：第 1 次"
tap "包裹 3 号"
see "3 号：第 2 次"

# Thrown, the list glides on. A touch stops it and presses nothing.
swipe Parcels 0 -300 0.1
wait 0.1
no "包裹 1 号"
tap Parcels
see "3 号：第 2 次"
