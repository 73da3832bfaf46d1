# The fuel for his truck comes by telephone. On the call's last day it still stands on the counter, and the camp's page
# doesn't send him to order once more.
shop merchant
set inventories.shop.vehicles {"owned": {"freight_truck": 1}, "selected": "freight_truck"}
set inventories.shop.freight.call 0
add biscuit 3 vehicle_freight_truck
tap Telephone
tap PhoneFreight
tap FreightOpenMap
until Travel_freight_1
tap Travel_freight_1
see "家里没有能用的燃料，打电话订购，次日送到。"
back
back
tap Telephone
tap PhoneOrder
tap OrderMaterials
tap Order_fuel
tap More
tap ConfirmOrder
tap PopupClose
wait 0.5
tap ShutterRest
tap ConfirmRest
until Delivery_0 20
tap Telephone
tap PhoneFreight
tap FreightOpenMap
until Travel_freight_1
tap Travel_freight_1
see "订购的2份燃料还在柜台上：先收进店里。"
shot fuel_by_telephone
back
tap MapLocate
tap MapLocateTarget_merchant_hardware
wait 0.5
tap Travel_merchant_hardware
see "订购的2份燃料还在柜台上：先收进店里。"
shot fuel_for_a_merchant
back
back
tap Delivery_0
set items.29 null
tap Telephone
tap PhoneFreight
tap FreightOpenMap
until Travel_freight_1
tap Travel_freight_1
see "家里没有能用的燃料，燃油补给站有卖。"
