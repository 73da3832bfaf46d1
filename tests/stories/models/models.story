#One after the other, each turned with a finger, and moving.
see Turntable shot model tap On swipe Turntable 80 20 shot turned tap Move wait 0.5 shot moving tap
    "总览" shot fish_1
