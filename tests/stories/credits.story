# Who made the game, and where its players meet.
tap MenuCredits
see "Tolvane"
shot credits
swipe PopupScroll 0 -400
wait 3
see "QQ 玩家群："
shot credits_to_the_end
tap CreditsBackHome
tap MenuQQGroup
see "欢迎加入玩家群"
tap CopyQQGroup
see "群号已复制，可前往QQ搜索加入。"
shot players_group
