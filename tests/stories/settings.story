# What is set counts at once, is written, and comes back.
tap MenuSettings
see "调整后自动保存"
see "80%"
swipe MasterVolume 60 0
no "80%"
see "设置已保存"
tap FrameRate
tap "省电 · 30帧"
tap Setting_vibration
shot settings_at_home
tap PrivacyPolicy
see "无渠道 SDK 版本"
shot privacy_policy
back
see "总音量"
tap SettingsDone
no "总音量"

# In a shop, a shorter pull at the lever opens it at once.
shop merchant
hold ShutterLever 0.7
state phase == "morning"
tap ShopSettings
tap HoldDuration
tap "0.6秒"
shot settings_in_the_shop
escape
no "总音量"
hold ShutterLever 0.7
until "今天"
state phase == "open"

restart
tap MenuSettings
see "0.6秒"
see "省电 · 30帧"
no "80%"
tap RestoreDefaults
see "已恢复默认设置"
see "0.85秒"
see "80%"
disk full
tap Setting_mute
see "设置保存失败，请检查存储空间。"
disk free
back
# Only the settings went back, not the shop.
tap ContinueShop
see "第 01 天"
