# The notebook beside the doorway opens the handbook. Back leads out of it page by page, and the phone is dark again.
shop merchant
tap DeskBook
see "店铺功能一览"
find BookProficiency
see "个人专长"
shot book_guides
tap BookTab1
see "按类别查找"
shot book_codices
tap BookEnemies
see "普通僵尸"
shot book_enemies
tap BookCategory
tap "特殊感染者"
no "普通僵尸"
see Enemy_spitter
see "喷吐者"
shot book_special_enemies
tap Enemy_slime
see "基础生命 32 · 基础攻击 4"
shot book_enemy
back
see Enemy_slime
no "普通僵尸"
back
see "按类别查找"
back
no BookTab0
tap Telephone
see PhoneBalance
no BookTab0
shot phone_after_book
back

# Its guides are read without scrolling.
tap DeskBook
tap "开店交易"
see "会引来要它的人。"
shot guide_trading
back
tap "出发探索"
see "点「回家」。"
shot guide_outings
tap "‹ 新手指南"
tap "动物年龄"
see "老鼠能活30天，21天起算老年"
see "就能看到它的年龄和剩下的日子。"
shot guide_age
back
tap "生产与照料"
see "就不会误卖。"
shot guide_production
tap BookRatTraits
see "繁殖困难"
shot guide_rats
back
tap "生产与照料"
tap BookChickenTraits
shot guide_chickens
tap "返回指南"
tap "经营补给"
see "体力第二天就会恢复。"
shot guide_supplies
back
tap "烟酒生意"
see "1 / 3"
shot guide_smoke_1
tap SmokePageNext
see "同行进货便宜10%。"
shot guide_smoke_2
tap SmokePageNext
see "两种配方均需图纸。"
shot guide_smoke_3
see "3 / 3"
back
tap BookProficiency
see "战斗 · 1级"
see "0 / 100 经验"
see "钓鱼"
shot skills
tap BookBackground
see "小本生意概不赊账。"
see "议价让步空间 +3 个百分点"
shot background
tap "返回个人专长"
tap BookSkill_craft
shot skill_craft
tap "返回个人专长"
tap BookSkill_trade
shot skill_trade
back
see "店铺功能一览"
tap BookShopOverview
see "指南 / 图鉴 / 专长"
no BookTab0
tap 240,430

# All that there is, five things on a page; from each the way leads back to where it stands.
tap DeskBook
tap BookTab1
tap BookCatalog
see "1 / 66"
no "放入店铺测试"
shot codex
tap CodexNext
tap CodexNext
see "3 / 66"
shot codex_3
tap CodexCategory
shot codex_categories
tap Category_weapon
see "分类：武器"
tap CodexNext
see "2 / "
shot codex_weapons
tap CodexCategory
tap Category_water
tap Codex_raw_water
see "再重新认识它。"
back
tap CodexCategory
tap Category_food
see "1 / "
tap Codex_chili
see "来源：在土槽里种辣椒种子。"
see "每份 25 kcal"
back
tap CodexCategory
tap Category_weapon
see "2 / "
back
see "按类别查找"
tap BookCatalog
see "1 / 66"
tap CodexNext
tap Codex_fishing_cork
shot codex_thing
back
see "2 / 66"
back

# Plans that lie about count as well as those that are known.
add bp_krabby_burger 1
tap BookBlueprints
see "已学会"
no "未学习"
shot plans
tap BookCategory
tap "耗材"
see "未学习"
tap Blueprint_krabby_burger
see "肉类 100 克"
shot plan_burger
back
tap BookCategory
tap "设施"
shot plans_facilities
tap BookTab2
see "熟悉的面孔"
shot regulars_in_the_book
tap BookStreetNotes
see "街坊有了近况，会记在这里。"
shot street_notes
tap "‹ 关系"
tap BookRelationshipOrders
see "暂时没有熟客订单"
tap "‹ 返回"
tap BookTab3
see "店铺信誉   50"
shot reputation_in_the_book
tap PopupClose
no BookTab0
