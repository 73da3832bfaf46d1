# One after the other, each turned with a finger, and moving.
see "animals/"
swipe Turntable 60 0
tap Move
wait 0.3
shot model_animal
tap "总览"
shot models_animals
tap Close
tap Move
tap "plants"
see "plants/fallen_leaves"
tap "总览"
shot models_plants_1
tap SheetOn
shot models_plants_2
tap SheetOn
shot models_plants_3
tap Close
tap "fish"
see "fish/barramundi"
tap On
see "fish/bass"
shot model_fish
swipe Turntable 90 30
shot model_turned
tap "正面"
shot model_front
tap Move
wait 0.7
shot model_moving

# All of them at once: from the side, from the front, from above, and swimming.
tap "总览"
shot models_fish_1
tap SheetOn
shot models_fish_2
tap SheetOn
shot models_fish_3
tap SheetOn
shot models_fish_4
tap Close
no "林间空地"

# Rods stand straight and bend; then their handles, from the side and from the front.
tap "rods"
see "rods/bankpatrol"
tap "总览"
shot models_rods_1
tap SheetOn
shot models_rods_2
tap SheetOn
shot models_rods_3
tap Close
tap Move
wait 0.7
shot model_rod
