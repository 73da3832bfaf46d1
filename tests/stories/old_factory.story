# A shop from before the industrial park: its factory goes on, and it gets a park, with the meat that was left.
shop merchant
set cash 20000
set day 5
set inventories.shop.factory {"version": 1, "revision": 0, "next_id": 2, "orders": [{"id": 1, "count": 10, "paid": 950, "day": 1, "status": "arrived", "home_g": 0, "stock_g": 0, "buy_g": 1000, "industry": 0, "industry_day": 1, "parts": [], "materials": [], "stock_parts": [], "home_parts": [], "bill": {"meat": 600, "pack": 150, "labor": 150, "delivery": 50}, "start": 1, "due": 3, "left": 10, "raw_due": 0}], "raw": [], "stock": [{"kind": "meat_medium", "props": {"mass_g": 200}, "mass": 200, "unit_mass": 200, "quantity": 1}], "history": [], "builds": {}, "pig_day": 0, "pig_used": 0, "staff_day": 0}
restart
tap ContinueShop
add salvage_box 75
wait 5
tap Telephone
tap "工厂管理"
shot old_park
tap "共享厂库"
tap WarehouseGrid[0,0]
see "肉块（中） ×1"
tap "返回"
tap "旧生产订单"
see "批次#1 · 午餐肉10罐"
shot records
tap "领取能放下的成品"
see "未领7罐"
shot three_found_room
