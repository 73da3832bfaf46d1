wait 3
shot counter
tap "货架"
shot goods
tap "画板"
shot drawings
