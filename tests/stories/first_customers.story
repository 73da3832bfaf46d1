# The shutter goes up for a lever that is held long enough, be it pulled meanwhile. People come, say what they want,
# and go.
shop merchant
hold ShutterLever 0.5
see "长按拉杆"
swipe ShutterLever 0 80 1
wait 1
see ShutterRest
state phase == "morning"

swipe ShutterLever 0 50 1
no ShutterRest
until CustomerDialogue 5
state phase == "open"
shot greeting_begins
# A tap while he speaks only shows the whole line; wherever it is, it's for him, be it on the bell.
no CustomerBell
tap 430,270
state customers.0.social.speech_index == 0
wait 0.1
shot greeting
tap 430,270
state customers.0.social.speech_index == 1
restart
tap ContinueShop
see CustomerDialogue
state customers.0.social.speech_index == 1
wait 3
tap 20,40
wait 3
tap 20,40
no CustomerDialogue
shot heard_out

# The bell sends him off, and the last one, too.
tap CustomerBell
see CustomerDialogue
shot farewell
state customer_index == 0
until "干粮" 10
state customer_index == 1
tap 20,40
tap 20,40
until "烤土豆" 2
wait 3
tap 20,40
tap CustomerBell
until "今天的客人都招呼完了，辛苦啦。" 8
shot all_served
tap CustomerBell
wait 1

hold ShutterLever 0.9
until ShutterRest 4
state phase == "evening"
shot closed
tap CustomerBell
see "没开张可没有客人，拉一下右边的把手吧。"
