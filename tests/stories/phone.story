# The telephone leads to all that the shop does beyond its counter, and back.
shop merchant
tap Telephone
see "现金 "
shot phone_home
tap PhoneRelations
see "已结识 4 位"
tap "租约"
wait 1.5
see "没到日子，不急。"
tap "先回店里"
tap Telephone
tap PhoneRelations
tap "‹ 返回"
see PhoneCards
tap PhoneRelations
back
see PhoneCards
tap PhoneGuide
see "从种下到收获"
tap "养殖 / 宰杀"
see "喂养、产物与宰杀"
shot phone_guide
back
tap Telephone
tap PhoneSave
see "已保存 · 第 1 天"
back
no PhoneCards
