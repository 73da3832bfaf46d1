# Who keeps animals hears once a day how many won't live to see the next one.
shop merchant
add cage
add rat 2 cage
set items.27.state {"life_age":29}
set items.28.state {"life_age":28}
wait 0.1
see "有1只动物今晚到寿命了。"
shot an_old_rat
wait 4.5
no "有1只动物今晚到寿命了。"

# Whoever goes to bed before he has heard it reads it there, while they can still be sold or butchered.
tap ShutterRest
see "有1只动物今晚到寿命了。"
shot an_old_rat_at_bedtime

# After a night it doesn't take the place of the morning's news.
tap "关灯休息"
until "第2天，天亮了。"
until "一只老鼠走到了寿命尽头"
until "有1只动物今晚到寿命了。" 10
