# One after the other, each turned with a finger, and moving.
see "fish/barramundi"
tap On
see "fish/bass"
shot model
swipe Turntable 90 30
shot turned
tap "正面"
shot from_the_front
tap Move
wait 0.7
shot moving

# All of them at once: from the side, from the front, from above, and swimming.
tap "总览"
shot fish_1
tap SheetOn
shot fish_2
tap SheetOn
shot fish_3
tap SheetOn
shot fish_4
tap Close
see "fish/bass"
