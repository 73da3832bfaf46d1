# The same shot without a moment of dead-eye mostly costs the pelt its best. Others than hunters have no other.
shop merchant
set inventories.shop.hunting_seed 2
add hunting_bow 1 bag
add arrow 3 bag
set exploration.location "hunting_woods"
tap HuntingBegin
no HuntingDeadEye
press HuntingForward
pull 0 -50 0.2
until "前方发现野兔" 60
pull 0 24 0.2
wait 22
lift
drag 240,430 HuntingWood[head]
tap HuntingAim
shot hunting_zoomed
tap HuntingShoot
until "完好皮毛 · 搜索猎物收取"

# With an empty quiver he still has his legs. Whoever goes leaves what he has shot, and reads so on every way.
tap "暂时撤离"
see "林缘猎场 → 家 · 步行"
see "打到的野兔还没收取，离开猎场就没了。"
shot hunting_way_home
tap "返回"
until HuntingForward
tap HuntingBackpack
tap "地图"
see "打到的野兔还没收取，离开猎场就没了。"
tap "×"
back
see "林缘猎场 → 家 · 步行"
see "打到的野兔还没收取，离开猎场就没了。"
tap "返回"
until HuntingForward
tap HuntingBackpack
tap "猎物"
tap HuntingLootLeave
see "打到的野兔还没收取，离开猎场就没了。"
state exploration.status == "route"
