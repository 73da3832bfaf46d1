# Whoever brings home only what he took along isn't asked where to put it.
shop hunter
tap ShutterExplore
tap "不装配"
tap Travel_market
tap DepartSelected
until RouteReturn
tap RouteReturn
tap ResultHome
until "没有待入库物资，补给和留用物品已保留。"
see Telephone
