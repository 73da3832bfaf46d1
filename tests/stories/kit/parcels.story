# A tap presses once.
tap "包裹 3 号"
see "3 号：第 1 次"
tap "包裹 3 号"
see "3 号：第 2 次"

# A finger that strays scrolls instead, even on a button.
swipe "包裹 3 号" 0 -30 1
see "3 号：第 2 次"
swipe Parcels 0 60 1
wait 1

# Thrown, the list glides on until it ends by itself.
swipe Parcels 0 -150 0.1
see "包裹 5 号"
wait 1
no "包裹 5 号"
swipe Parcels 0 200 0.1
wait 2

# A touch stops it and presses nothing. The next one does.
swipe Parcels 0 -150 0.1
tap "包裹 5 号"
wait 1
see "包裹 5 号"
see "3 号：第 2 次"
tap "包裹 5 号"
see "5 号：第 1 次"
