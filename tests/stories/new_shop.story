# A shop is opened by whoever the player wants to be, packed with what he chose.
tap MyShops
no ClosePopup
tap NewShop
shot professions
tap "菜农"
see "每天补水2L；每收获5份多得1份"
tap OpeningNext
# Tapping on in haste doesn't lead past the luggage.
tap 348,807
see "剩余 8 / 8 点"
tap AddSupply
tap AddSupply
see "剩余 6 / 8 点"
shot luggage
tap ConfirmSupplies
see "菜农 · 启动现金1100"
see "饮水补给 ×2"
shot before_the_door
disk full
tap BeginOpening
see "存储空间不足"
shot closed_door
disk free
tap BeginOpening
no "已读取存档并恢复。"
state items.4.kind == "soil"
state items.5.kind == "water_pit"
# Three waters that every shop has, and two for each point.
state items.10.kind == "water"
state items.11.kind == "water"
state items.12.kind == "water"
state items.26.kind == "water"
state items.27.kind == "water"
state items.28.kind == "water"
state items.29.kind == "water"
shot new_shop
restart
see "第 1 天 · 菜农"
