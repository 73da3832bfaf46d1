// The day's buttons, and the ways about the shop.
#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/business_actions.h"
#include "rules/business/phone_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/trading.h"
#include "rules/trips/vehicles.h"
#include "screens/business/weekly_business_ui.h"
#include "screens/expedition/departure_setup.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/plain/plain_shop.h"
#include "screens/plain/plain_tables.h"

using About = PlainShop::About;

static constexpr Int BUSINESS_DAY = 7;  // from which on the shop has plans

// Gives the reason why a button can't be used now, or no text if saving works. It has the shape of
// a table entry, so rows can name it directly and unless_closed can end in it.
std::string PlainTables::unless_saved(const PlainShop& shop, const Asked&) {
    return shop.save_blocked() ? Main::UNREADABLE : "";
}

// The open shop is looked at first, so the player hears about closing even when saving is blocked
// as well. Only outside opening hours does the answer depend on the save.
std::string PlainTables::unless_closed(const PlainShop& shop, const Asked& it) {
    return shop.cycle.phase == "open" ? "请关店后再安排。" : unless_saved(shop, it);
}

using PlainTables::unless_closed, PlainTables::unless_saved;

namespace {

// The opening is carried out on a copy of the day. The view turns to the counter only if the
// change went through, so a refused opening leaves the player where he was.
void open_now(PlainShop& shop) {
    if (shop.change(About::day, "开始接待今天的顾客。", [](DayCycle& copy) { return copy.open_shop(); }))
        shop.serve(true);
}

void open(PlainShop& shop, const Asked&) {
    // Parcels on the counter stop the opening outright, before any question. What the aquarium
    // would miss is only a warning, which the player can overrule.
    if (shop.cycle.phone_orders().blocks_opening())
        return shop.tell(About::day, "订来的东西还在柜台上，先点「放进店里」，再开店。");
    // With nothing to miss the shop opens at once. Otherwise the day stays untouched until the
    // player accepts, and both ways end in open_now.
    const std::string missed = FishingAquarium::missed_by_opening(shop.cycle);
    if (missed.empty()) return open_now(shop);
    shop.ask(
        {.name = "OpenShop", .title = "开店", .text = missed, .accept = "仍要开店", .cancel = "先不开店"}, "",
        [&shop] { open_now(shop); });
}

// Carries out the closing without further questions; `close` has already put the warnings to the
// player. The view leaves the counter only if `take` succeeds.
void close_now(PlainShop& shop) {
    PlainShop::Words words{.done = "今日营业结束。整理鼠笼和土槽后，再结束一天。"};
    const auto step = [&] {
        // The order matters: the text about the next visit is worked out after the closing was
        // tried, so it goes by the customer and trading state which that leaves. The refusal is
        // kept meanwhile and returned last.
        std::string refusal =
            shop.cycle.act(shop.save_store, [](DayCycle& copy) { return copy.close_shop(); });
        words.done = CustomerVisits::next_visit(shop.trading, shop.trading.customer()) + words.done;
        return refusal;
    };
    if (shop.take(About::day, words, step)) shop.serve(false);
}

// A closed shop doesn't open again today.
void close(PlainShop& shop, const Asked&) {
    const Trading& trading = shop.trading;
    const std::string booked = BulkOrders::waiting(trading);
    // With five customers and index 1, 5 - 1 - 1 leaves three behind the one at the counter. If
    // the index has passed the last customer, the result is negative and the test below leaves the
    // sentence out.
    const Int waiting = trading.customers.size() - trading.customer_index - 1;  // behind the one being served
    const Int rent = shop.cycle.weekly().missing_tonight();
    std::string missed = waiting > 0 ? format_text("还有%d位客人待接待。", waiting) : "";
    if (!booked.empty()) missed += booked + "还等着约好的货。";
    if (rent > 0)  // the buyer who comes last, or is called, is met in the room only
        missed += format_text("今晚须结清的租金还差%d。换到普通玩法，还能找罗老板收货。", rent);
    // Up to three warnings have been joined by now: people waiting, booked goods and missing rent.
    // None of them forbids closing, so they make one question, and without them there is none.
    if (missed.empty()) return close_now(shop);
    shop.ask(
        {.name = "CloseShop", .title = "关店", .text = missed, .accept = "仍要关店", .cancel = "继续营业"},
        "", [&shop] { close_now(shop); });
}

void forage_in(PlainShop& shop, const std::string& destination) {
    const GameState& state = shop.state;
    // Read before the trip, because the reward is worked out from the state and the trip changes
    // that state.
    const std::string found = ItemCatalog::name_of(Survival::forage_reward(state));
    PlainShop::Words words{.saved = "探索进度已保存"};
    shop.take(About::day, words, [&] {
        std::string refusal = explore_action(shop.cycle, shop.save_store, "forage", destination);
        // Put together after the action, unlike the name of the find: the clock and the stamina
        // are to be those after the trip. `state` is a reference and so shows the new time.
        words.done =
            format_text("找到了：%s ×%d，放入%s。现在%s，体力剩%d。", found, 1,
                        state.inventory_name(destination), state.time_text(), shop.cycle.survival().stamina);
        return refusal;
    });
}

// To where the player looks, if things are kept there.
void forage(PlainShop& shop, const Asked&) {
    // What is found goes into the grid in view only if that is the shop, a crate or a bag. A
    // player looking into a cage, for instance, gets it put into the shop.
    const bool keeps = is_one_of(shop.state.inventory_kind(shop.inventory), {"shop", "crate", "bag"});
    const std::string destination = keeps ? shop.inventory : "shop";
    Dict unheard;  // nobody is asked about what he would be refused
    // The trip is first rehearsed on a copy made from a snapshot, to learn what it would cost the
    // day. The real day and its save are not touched by this.
    const Trial trial = try_out(shop.cycle.snapshot(), [&](DayCycle& copy) {
        return try_explore_action(copy, "forage", destination, unheard);
    });
    // A trial that fails raises no question. The real attempt follows all the same, and its
    // refusal is what the player gets to read.
    const std::string lost = trial.error.empty() ? DepartureSetup::lost_day(shop.cycle, trial) : "";
    if (lost.empty()) return forage_in(shop, destination);
    shop.ask({.name = "Forage", .title = "店旁搜集", .text = lost, .accept = "仍要搜集", .cancel = "先不去"},
             "", [=, &shop] { forage_in(shop, destination); });
}

// The rent. Whoever can't pay or put it off can't rest either.

void pay_rent(PlainShop& shop, const Asked& it) {
    // Both are read when the question is put and kept by value until the answer. The payment thus
    // names the amount the player agreed to and the revision of the record it was based on.
    const Int amount = it.choice.whole(), revision = shop.cycle.weekly().record["revision"].whole();
    shop.ask({.name = "PayRent",
              .title = "陆掌柜 · 店铺租约",
              .text = WeeklyBusinessUi::payment_terms(shop, amount),
              .accept = "确认付款",
              .cancel = "再想想"},
             "", [=, &shop] {
                 shop.take(About::day, {.done = "租金已付。"}, [&] {
                     return BusinessActions::weekly_action(shop.cycle, shop.save_store, "pay",
                                                           Dict{{"amount", amount}, {"revision", revision}});
                 });
             });
}

// All of it or, of an old debt, whatever there is.
List payments(const PlainShop& shop, const Value&) {
    // Each amount becomes one button. Owing 120 with 50 in cash gives 120 and, if the debt is
    // overdue, also 50; with 200 in cash it gives 120 alone. Cash equal to the debt adds nothing,
    // which keeps the same amount from being offered twice. Without a debt the list is empty.
    const WeeklyBusiness& weekly = shop.cycle.weekly();
    const Int owed = weekly.total(), cash = shop.state.cash;
    List amounts;
    if (owed > 0) amounts.push(owed);
    if (weekly.overdue() && cash > 0 && cash < owed) amounts.push(cash);
    return amounts;
}

void defer_rent(PlainShop& shop, const Asked&) {
    // Copied before the question, as in pay_rent, so that the deferral refers to the record whose
    // terms the player has read.
    const Value revision = shop.cycle.weekly().record["revision"];
    // Told together with the terms, before he agrees. It gets a paragraph of its own, and without
    // a risk the blank lines are left out too.
    const std::string risk = WeeklyBusinessUi::deferral_risk(shop);
    shop.ask({.name = "DeferRent",
              .title = "陆掌柜 · 店铺租约",
              .text = WeeklyBusinessUi::deferral_terms(shop) + (risk.empty() ? "" : "\n\n" + risk),
              .accept = "同意延期一周",
              .cancel = "再想想"},
             "", [=, &shop] {
                 shop.take(About::day, {.done = "租金延期一周。"}, [&] {
                     return BusinessActions::weekly_action(shop.cycle, shop.save_store, "defer",
                                                           Dict{{"revision", revision}});
                 });
             });
}

// He decides about today's bill first, by the buttons beside.
void rest(PlainShop& shop, const Asked&) {
    // Both EndDay in the evening and Rest in the morning come through here, so neither gets past a
    // bill that wants an answer. Only after that is the coming night previewed.
    if (shop.cycle.weekly().wants_answer())
        return shop.tell(About::day, "今天该交租了。先点「付租金」或「租金宽限一周」，再休息吧。");
    shop.preview_day();
}

void take_parcels(PlainShop& shop, const Asked&) {
    std::vector<Int> parcels;
    // The ids are gathered beforehand because storing changes the list of deliveries. They also
    // fix which parcels this press is about.
    for (const Value& parcel : shop.cycle.phone_orders().delivered()) parcels.push_back(parcel["id"].whole());
    const bool done = shop.take(About::day, {.done = "到货已经放进店里。"}, [&] {
        return shop.cycle.phone_orders().store_away(shop.save_store, parcels);
    });
    // Success doesn't mean that everything found room. If two of three parcels fit, one is still
    // listed as delivered, and the player is told to tidy up first. The list is therefore asked
    // for again here.
    if (done && !shop.cycle.phone_orders().delivered().empty())
        shop.tell(About::day, "放进了一部分，剩下的还没有地方。先整理一下。");
}

// A row holds its name, its caption, what a press does and, where needed, the reason against it
// and the choices it is repeated for. The lambdas capture nothing, which lets them stand in a
// constexpr table: all they need comes in through the shop and the `Asked`. Captions that depend
// on the phase or the day go through `when`.
constexpr PlainRow DAY_ROWS[] = {
    {"OpenShop",
     [](const PlainShop& shop, const Asked&) { return when(shop.cycle.phase == "morning", "开店营业"); },
     open},
    {"CloseShop",
     [](const PlainShop& shop, const Asked&) { return when(shop.cycle.phase == "open", "结束营业"); }, close},
    {"EndDay",
     [](const PlainShop& shop, const Asked&) { return when(shop.cycle.phase == "evening", "结束一天"); },
     rest},
    {"TakeParcels",
     [](const PlainShop& shop, const Asked&) {
         const Int waiting = std::ssize(shop.cycle.phone_orders().delivered());
         return when(waiting > 0, format_text("柜台到货 %d 件 · 放进店里", waiting));
     },
     take_parcels},
    {"PayRent",
     [](const PlainShop& shop, const Asked& it) {
         // The choice comes from `payments`. Less than the whole debt can only be the cash offered
         // against an old debt, so that button speaks of paying part of it.
         const bool is_part = it.choice.whole() < shop.cycle.weekly().total();
         return (is_part ? "先还旧欠 · " : "付租金 · ") + std::to_string(it.choice.whole());
     },
     pay_rent,
     [](const PlainShop& shop, const Asked& it) {
         // A whole debt is offered even when the cash falls short. Owing 120 with 50 in hand gives
         // 70 here, and the player reads how much is missing.
         const Int missing = it.choice.whole() - shop.state.cash;
         return missing > 0 ? format_text("还差 %d。", missing) : "";
     },
     payments},
    {"DeferRent",
     [](const PlainShop& shop, const Asked&) {
         return when(shop.cycle.weekly().can_defer(), "租金宽限一周");
     },
     defer_rent},
    {"Explore",
     [](const PlainShop& shop, const Asked&) { return when(shop.cycle.phase == "morning", "周边地图"); },
     [](PlainShop& shop, const Asked&) { shop.outside().departure.go_to_door(); }, unless_saved},
    {"Rest", [](const PlainShop& shop, const Asked&) { return when(shop.cycle.phase == "morning", "休息"); },
     rest},
    {"Radio",
     [](const PlainShop& shop, const Asked&) { return when(shop.state.day >= BUSINESS_DAY, "无线电与商队"); },
     [](PlainShop& shop, const Asked&) { shop.open_plans(&PlainTables::RADIO); }},
    {"Development",
     [](const PlainShop& shop, const Asked&) { return when(shop.state.day >= BUSINESS_DAY, "店铺发展"); },
     [](PlainShop& shop, const Asked&) { shop.open_plans(&PlainTables::DEVELOPMENT); }, unless_closed},
    {"Forage", [](const PlainShop&, const Asked&) { return std::string("店旁搜集 · 1小时 · 10体力"); },
     forage,
     [](const PlainShop& shop, const Asked&) {
         // The caption is the same at all hours, and the phase is tested here instead. Outside the
         // morning the player thus gets the reason in words.
         return when(shop.cycle.phase != "morning", "清晨开店前才能去店旁搜集。");
     }},
    {"Showcase",
     [](const PlainShop& shop, const Asked&) {
         return when(shop.state.first_of("showcase") == 0, "摆放陈列架");
     },
     [](PlainShop& shop, const Asked&) {
         // install_showcase runs on the copy of the day and can refuse there. Its refusal comes
         // back through `change`.
         shop.change(About::day, "陈列架已摆好。使用移动把真实商品放入架内，开店时吸引额外顾客。",
                     [](DayCycle& copy) { return copy.trading.install_showcase(); });
     }},
    {"Order",
     [](const PlainShop& shop, const Asked& it) {
         // The stove gets its name here, while the other choices are looked up in the catalog.
         const std::string name = it.choice == "stove" ? "炉灶" : ItemCatalog::name_of(it.choice);
         // The price is asked for anew each time the caption is made, so it follows the present
         // state of the shop.
         const Dict quote = BusinessActions::installation_preview(shop.cycle, it.choice);
         return format_text("订购%s · %d", name, quote["total"]);
     },
     [](PlainShop& shop, const Asked& it) { PlainTables::ask_order(shop, it.choice); }, unless_saved,
     [](const PlainShop& shop, const Value&) {
         // On day 2 nothing can be ordered, from day 3 to 5 the stove, and from day 6 all three.
         // The later day has to be tested first, or the shorter list would be returned for it too.
         constexpr Int KITCHEN_DAY = 3, WORKSHOP_DAY = 6;
         if (shop.state.day >= WORKSHOP_DAY) return List{"stove", "purifier", "repair_bench"};
         return shop.state.day >= KITCHEN_DAY ? List{"stove"} : List();
     }},
    {"Relationships", [](const PlainShop&, const Asked&) { return std::string("熟客与订单"); },
     [](PlainShop& shop, const Asked&) { PlainTables::show_relationships(shop); }},
    {"Save", [](const PlainShop&, const Asked&) { return std::string("保存"); },
     [](PlainShop& shop, const Asked&) { shop.save_now(); }},
    {"Report",
     [](const PlainShop& shop, const Asked&) { return when(!shop.cycle.morning_report.empty(), "清晨记录"); },
     [](PlainShop& shop, const Asked&) { shop.show_report(); }},
    {"Settings", [](const PlainShop&, const Asked&) { return std::string("设置"); },
     [](PlainShop& shop, const Asked&) { shop.settings_wanted(); }},
    {"Restart", [](const PlainShop&, const Asked&) { return std::string("重新开始"); },
     [](PlainShop& shop, const Asked&) { shop.restart(); }},
};

// Both ticks come from is_serving, one of them negated, so exactly one of the two views is marked.
// Opening and closing the shop switch the same view through `serve`.
constexpr PlainRow TAB_ROWS[] = {
    {"ShowThings", [](const PlainShop& shop, const Asked&) { return ticked("整理店铺", !shop.is_serving()); },
     [](PlainShop& shop, const Asked&) { shop.serve(false); }},
    {"ShowCounter", [](const PlainShop& shop, const Asked&) { return ticked("接待顾客", shop.is_serving()); },
     [](PlainShop& shop, const Asked&) { shop.serve(true); }},
};

// Every grid that stands on the floor, what animals have left in theirs, and the vehicles' cargo.
List ways(const PlainShop& shop, const Value&) {
    // The shop's own floor comes first and is there even when nothing stands on it.
    List grids{"shop"};
    for (const Value& item : shop.state.contents("shop")) {
        const std::string& inner = item["inner"];
        // Things without a grid inside, such as plain goods, add no way. They still go on to the
        // test for animals below.
        if (!inner.empty()) grids.push(inner);
        if (!Livestock::houses_animals(item["kind"])) continue;
        // An animal house has further grids beside its inner one. The inner one was added above
        // and is skipped here, and the others appear only while something lies in them.
        for (const std::string& grid : shop.state.grids_of(item["uid"].whole()))
            if (grid != inner && !shop.state.contents(grid).empty()) grids.push(grid);
    }
    // A vehicle counts only if its cargo has an inventory in the state. Looking into one that
    // isn't there is thus never offered.
    for (const std::string& vehicle : Vehicles::options(shop.state))
        if (const std::string cargo = Vehicles::cargo_id(vehicle); shop.state.inventories.has(cargo))
            grids.push(cargo);
    return grids;
}

// What he holds and wears since he was out.
List equipment(const PlainShop& shop, const Value&) {
    List pieces;
    // What is in the hands is listed before what is worn. The uids serve as choices, so two pieces
    // of the same kind remain separate buttons.
    for (const char* place : {"hands", "worn"})
        for (const Value& item : shop.state.contents(place)) pieces.push(item["uid"]);
    return pieces;
}

constexpr PlainRow WAY_ROWS[] = {
    {"Look",
     [](const PlainShop& shop, const Asked& it) {
         // Only `grid` is a reference here; `place` is a string of its own, as the ampersand
         // belongs to the first name alone.
         const std::string &grid = it.choice, place = shop.place_name(grid);
         const Value& owner = shop.state.owner_of(grid);
         // An owner's inner grid goes by its place alone. Another grid of the same owner, as
         // `ways` adds for animal houses, has its own name put behind, or both buttons would read
         // the same. The floor of the shop, if it has no owner, also keeps the short form.
         const bool is_store = !owner.is_nothing() && owner["inner"] != grid;
         return is_store ? place + " · " + shop.state.inventory_name(grid) : place;
     },
     [](PlainShop& shop, const Asked& it) { shop.look_into(it.choice); }, nullptr, ways},
    {"Equipped",
     [](const PlainShop& shop, const Asked& it) {
         return "身上 · " + ItemCatalog::name_of(shop.state.item(it.choice.whole())["kind"]);
     },
     [](PlainShop& shop, const Asked& it) { shop.pick_out(it.choice.whole()); }, nullptr, equipment},
};

}  // namespace

// These three have no text of their own above the buttons, hence the null; the panels of the
// facilities put a describing function there.
const PlainPanel PlainTables::DAY{nullptr, DAY_ROWS};
const PlainPanel PlainTables::TABS{nullptr, TAB_ROWS};
const PlainPanel PlainTables::WAYS{nullptr, WAY_ROWS};
