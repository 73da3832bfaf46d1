# What a thing is good for is done on its own page. A biscuit is eaten by whoever is tired.
shop merchant
add water_5l
add water_500ml
add medkit
add fuel 2
add stove
add cage
add feed 3
set items.26.state.liquid_ml 2000
set items.27.state.liquid_ml 0
wait 0.1
tap StoreInventory[9,1]
see "使用效果：食用"
shot food
tap UseItem
see "今日食物 0 / 3份"
see "体力是满的，这份先留着。"
back
set survival.stamina 60
tap UseItem
shot meal
tap EatFood
state survival.stamina == 90
see "今日食物 1 / 3份"
no ObjectPopup
state items.11 == null

# A whole man needs no medicine, a wounded one does.
tap StoreInventory[5,4]
tap UseItem
see "生命已满，不需要治疗。"
back
set survival {"health": 50, "injured": true}
tap StoreInventory[5,4]
see "伤口还没包扎：睡一觉，生命就只有50。"
shot medicine
tap UseItem
see "已使用医疗用品。生命 80 / 100"
state survival.health == 80
state items.28 == null

# Water is drunk, poured, and bottled into all that has room.
set survival.stamina 95
tap StoreInventory[7,3]
shot vessel
tap UseItem
shot water
tap DrinkWater
see "体力 100 / 100"
state items.26.state.liquid_ml == 1750
see "体力是满的，这份先留着。"
tap DrinkWater
state items.26.state.liquid_ml == 1750
tap PourTarget27
shot pour
set items.26.state.liquid_ml 100
see "全部倒入 · 0.10 L"
set items.26.state.liquid_ml 1750
tap PourConfirm250
see "已倒入指定容器，结果已保存。"
state items.27.state.liquid_ml == 250
set items.27.state {"dirty": true}
tap PourTarget27
see "净水混进污水，整瓶都算污水。"
shot pour_spoils
set items.27.state {"dirty": false}
no "整瓶都算污水"
tap ThingPageBack
tap BatchBottle
see "向1个容器装入 0.25 L净水"
shot bottling
tap BatchBottleConfirm
see "已向1个容器装入0.25 L净水；水源剩余1.25 L。"
state items.27.state.liquid_ml == 500
back
see "食用水"
tap PopupClose

# Fuel goes into the stove, feed into the trough.
tap StoreInventory[6,4]
tap UseItem
see "燃料 0 / 10 份"
shot fuel
tap FuelStove30
state items.30.state.burn_units == 1
state items.29.quantity == 1
restart
tap ContinueShop
state items.30.state.burn_units == 1
tap StoreInventory[9,4]
tap UseItem
see "食槽 0 / 20000 kcal"
tap FeedHome31
until "鼠笼"
state items.31.state.feed_kcal == 1000
state items.32.quantity == 2
shot fed
