# The town has affairs of its own. Who deals in maps also sells news of them, and the telephone keeps it.
shop merchant
no WorldEventNotice
tap Telephone
tap PhoneMessages
see "今天暂时没有已知的事件。"
shot no_news
back
back

set day 5
set phase "open"
set customers.0.contact "merchant"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
tap TradeCounter
shot dealer
tap "打听特殊情报"
see "道路情报 · 第8天开始"
shot news_for_sale
tap BuyIntel
state cash == 1500
hear transaction_coin
see "僵尸暴动"
see "第8～10天 · 3天后开始"
see "消息来源：情报贩子"
see "发生地点：旧菜市场、居民区、旧公寓"
shot bought_news
tap CampMessages
see "特殊情报：僵尸暴动，第8～10天。"
shot message
tap "‹ 营地消息"
tap "返回店铺"
tap TradeCounter
tap "打听特殊情报"
see "暂时没有新的特殊情报。"
no BuyIntel
shot nothing_new
tap "‹ 顾客"
see "打听特殊情报"
tap PopupClose
wait 5
see "僵尸暴动 · 3天后"
shot open_shop

# Without goods of his own he doesn't lead to them.
set customers.0.offers []
tap TradeCounter
tap "打听特殊情报"
no "继续看地图和货物"
tap "算了"

# Everybody hears of it when it begins.
set day 8
see "僵尸暴动 · 剩余3天"
shot riot
tap WorldEventNotice
see "消息来源：营地公告"
tap CampMessages
see "1 / 2"
see "僵尸暴动开始，第10天结束。"
tap "较早 ›"
see "特殊情报"
shot older_message
tap "‹ 较新"
see "1 / 2"
restart
tap ContinueShop
see "僵尸暴动 · 剩余3天"
