# The animals of the hunt in their glade, and what a shot would hit.
tap "林间"
see "林间空地 · 607株"
wait 0.1
shot glade_roe
tap "wolf"
tap Vitals
tap Glade[heart]
see "命中心脏"
tap Glade[head]
see "命中脑部"
tap Glade[heart]
tap 240,650
see "未命中要害"
shot glade_vitals
tap Close
no Glade
