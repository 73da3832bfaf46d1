# A thumb stays down for as long as it likes, and nothing pops up under it. The other one plays meanwhile.
tap "按圆盘"
press LeftPlate
wait 2
no "想按多久都行"
see "左拇指：按住。"
shot plates
hold RightPlate 0.5
see "右拇指：松开。"
press RightPlate
see "右拇指：按住。"
lift
see "右拇指：松开。"
see "左拇指：按住。"

# It may slip off the plate. Only lifting it counts.
pull 150 -40
see "左拇指：按住。"
lift
see "左拇指：松开。"

press LeftPlate
blur
see "左拇指：被打断。"
lift
see "左拇指：被打断。"
focus
