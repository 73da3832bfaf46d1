# What was lost in the night is told first, and the notebook has all of the report.
shop merchant
add cage
add rat 1 cage
set items.27.state {"sex": "male", "age": 3, "life_age": 3, "growth": 3, "weight_g": 400, "traits": [], "health": 5, "hungry_days": 3}
add biscuit 3
set inventories.shop.visitor_loans [{"amount": 20, "contact": "ahe", "due": 2}]
tap ShutterRest
see "鼠笼：还缺"
tap "关灯休息"
until "鼠笼里一只鼠因健康恶化死亡。" 20
see "鼠笼消耗 0 / 100 kcal。"
see "还有"
shot news
wait 9
tap DeskBook
tap BookMorning
see "第 2 天"
see "鼠笼里一只鼠因健康恶化死亡。"
see "借款到期，本金已归还入账。 +20"
see "休息完毕，精神恢复。"
shot report
