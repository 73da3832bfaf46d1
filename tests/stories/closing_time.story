# Whoever would close with customers still to come reads how many. Then the shutter comes down on the one who is there:
# he says something, goes out under it, and the day is over.
shop merchant
set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
tap TradeCounter
tap PopupClose
hold ShutterLever 0.9
see "还有1位客人待接待。"
see "再拉一次就打烊。"
shot others_wait
state phase == "open"

# Who turns to something else is asked anew.
wait 12
no "再拉一次就打烊。"
hold ShutterLever 0.9
see "再拉一次就打烊。"
state phase == "open"
hold ShutterLever 0.9
until CustomerDialogue 1
wait 0.7
shot under_the_shutter
until ShutterRest 8
state phase == "evening"
state minute == 420

# It stays down.
hold ShutterLever 0.9
wait 1
see "休息"
state phase == "evening"

# The town is for the morning: it says so where the way out was, and nobody packs for nothing.
see "明早开店前可外出"
tap Telephone
tap PhoneGuideHelp
tap Lesson_explore
see "营业后不能再外出，休息后明天出发。"
no PrepareOuting
