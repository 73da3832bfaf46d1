# Things lie on a shelf or wait in a list.
tap "货架"
see "撬棍 ×1"

# A finger that moves at once scrolls, one that rests first lifts. A taken cell takes nothing.
drag "撬棍 ×1" Shelf[0,0]
see "撬棍摆上了货架"
drag "电池 ×6" Shelf[1,0]
see "电池 ×6"
drag "电池 ×6" Shelf[2,0]
no "电池 ×6"
drag Shelf[0,0] Shelf[4,3]
shot shelf

# Nothing is lost beside the shelf.
drag Shelf[8,2] "打烊之后"
tap Shelf[8,2]
see "先占个地方"
escape
no "先占个地方"

# Back into the list, where it comes first.
drag Shelf[4,3] "面粉 ×4"
see "撬棍收回筐里"
see "撬棍 ×1"

tap "鸡蛋 ×32"
see "今早邻居送来的"
hold More 1
see "9 件"
shot dialog
tap "卖掉"
see "卖出鸡蛋 ×9"
see "鸡蛋 ×23"

swipe "玉米 ×12" 0 -300 0.2
wait 2
see "饼干 ×7"
