#include "rules/fishing/fishing_bond.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"

namespace FishingBond {

static constexpr KeyView KEY = "fishing_bond";
static constexpr const char *ROD = "fishing_rod_salvage", *OFFERS = "fishing_bond_";
static constexpr Int BATCH = 3, DAYS = 3;  // portions of bait, and until he comes again or brings more

const char* const THANKS =
    "就是这条！鱼钱你收好。芦苇浅湾和沉船湾的路都标好了。鱼篓也加固到60公斤，那里的大鱼劲头足。"
    "答应你的特制鱼竿也放柜台上，免费的。";

Dict record(const GameState& state) { return state.inventories["shop"][KEY]; }

bool is_open(const Value& bond) { return !bond.empty() && bond["completed_day"].whole() == 0; }

// The first commissions were for another fish, with a bait that is sold, too.
static bool is_first(const Value& bond) { return bond["version"] != 2; }
static const char* target_species(const Value& bond) { return is_first(bond) ? "trout" : "spotted_scat"; }
static const char* bait_kind(const Value& bond) {
    return is_first(bond) ? "fishing_bait_secret" : "fishing_bait_han_special";
}
static std::string bait_offer(const Value& bond) {
    return format_text("fishing_bond_bait_%d", bond["batch"].whole());
}

std::string target_name(const Value& bond) { return FishStats::name(target_species(bond)); }

bool accepts_fish(const Value& bond, const Value& item) {
    return !bond.empty() && item["kind"] == "fresh_fish" &&
           item["state"]["species_id"] == target_species(bond);
}

std::string drawn_by(const GameState& state, const std::string& bait) {
    const Dict bond = record(state);
    return is_open(bond) && bait == bait_kind(bond) ? target_species(bond) : "";
}

// The visitor.

bool active(const Value& customer) {
    return customer["contact"] == FishingStation::CONTACT_ID && customer[KEY].flag();
}

static bool is_due(const Trading& trading) {
    constexpr Int FRIENDSHIP = 40;
    const GameState& state = trading.state;
    if (!state.inventories.has("shop") || TutorialProgress::teaching(state)) return false;
    const Dict bond = record(state);
    if (bond.empty()) return trading.relationships.score(FishingStation::CONTACT_ID) >= FRIENDSHIP;
    return !bond["rod_claimed"].flag() && state.day >= bond["visit_due"].whole();
}

static bool can_ask(const Value& customer) {
    return customer["contact"] == FishingStation::CONTACT_ID && !customer["social"]["greeted"].flag() &&
           !customer.has("visit_event") && !customer.has("bulk_order") &&
           customer["request"]["origin"] != "visit";
}

// Whoever wants a fish buys nothing else, so he names nothing else.
static void ask_for_fish(Edit customer) {
    customer[KEY] = true;
    customer["trade_role"] = "both";
    customer["request"] = Dict{{"type", "custom"}, {"kind", "fresh_fish"}, {"remaining", 1}, {"premium", 0}};
    customer["demand"] = Dict{{"food", 1}};
    customer["budget"] = std::max<Int>(1200, customer["budget"].whole());
}

void attach(Trading& trading) {
    const List customers = trading.customers;
    if (!is_due(trading) || std::ranges::any_of(customers.list(), active)) return;
    const auto& all = customers.list();
    const auto he = std::ranges::find_if(all, can_ask);
    if (he != all.end()) return ask_for_fish(trading.edit_customer(he - all.begin()));
    const Int day = trading.state.day;
    Dict guest = CustomerPersonas::make(trading, FishingStation::CONTACT_ID, day);
    guest.set("id", format_text("%d_fishing_bond", day));
    ask_for_fish(guest);
    trading.invite(guest);
    trading.limit_offers();
}

// His gifts.

static List gifts(const Value& bond) {
    const bool brings_bait = is_open(bond) && bond["bait_ready"].flag() && bond["bait_left"].whole() > 0;
    const bool brings_rod =
        !bond.empty() && !is_open(bond) && bond["rod_presented"].flag() && !bond["rod_claimed"].flag();
    const auto free = [](const std::string& id, const char* kind, const Value& quantity, const Dict& state) {
        return Dict{{"id", id}, {"kind", kind}, {"quantity", quantity}, {"price", 0}, {"state", state}};
    };
    List offers;
    if (brings_bait) offers.push(free(bait_offer(bond), bait_kind(bond), bond["bait_left"], {}));
    if (brings_rod) offers.push(free(ROD_OFFER, ROD, 1, StoryItemRules::properties()));
    return offers;
}

static void sync_offers(Trading& trading) {
    const List brought = gifts(record(trading.state));
    for (Int place = 0; place < trading.customers.size(); ++place) {
        if (!active(trading.customers[place])) continue;
        List offers;
        for (const Value& offer : trading.customers[place]["offers"].list())
            if (!offer["id"].text().starts_with(OFFERS)) offers.push(offer);
        for (const Value& gift : brought.list()) offers.push(gift);
        trading.edit_customer(place)["offers"] = offers;
    }
}

Int free_limit(const Value& shop, const Value& customer, const Value& offer) {
    const Value& bond = shop[KEY];
    if (!active(customer) || bond.empty()) return -1;
    const bool is_bait = offer["id"] == bait_offer(bond) && offer["kind"] == bait_kind(bond);
    const bool is_rod = offer["id"] == ROD_OFFER && offer["kind"] == ROD;
    if (!is_bait && !is_rod) return -1;
    const List brought = gifts(bond);
    const auto gift =
        std::ranges::find_if(brought.list(), [&](const Value& one) { return one["id"] == offer["id"]; });
    return gift == brought.list().end() ? 0 : (*gift)["quantity"].whole();
}

std::string purchase_error(const Trading& trading, const Value& offer, Int count) {
    if (!offer["id"].text().starts_with(OFFERS)) return "";
    const Int free = free_limit(trading.state.inventories["shop"], trading.customer(), offer);
    return count > free ? "这份赠品已领取或尚未开放，请重新核对柜台。" : "";
}

std::string gift_due(const Trading& trading) {
    const Dict bond = record(trading.state);
    const Value& customer = trading.customer();
    if (!active(customer) || bond.empty() || !customer["social"]["greeted"].flag()) return "";
    const auto lies_there = [&](const std::string& id) { return !trading.offer(id).is_nothing(); };
    if (is_open(bond)) return bond["bait_left"].whole() > 0 && !lies_there(bait_offer(bond)) ? "bait" : "";
    return !bond["rod_claimed"].flag() && !lies_there(ROD_OFFER) ? "rod" : "";
}

std::string apply(Trading& trading, const std::string& gift) {
    const Dict bond = record(trading.state);
    if (!active(trading.customer()) || bond.empty()) return "老韩不在柜台前，等他下次来再领取吧。";
    const bool is_bait = gift == "bait" && is_open(bond);
    const bool is_rod = gift == "rod" && !is_open(bond) && !bond["rod_claimed"].flag();
    if (!is_bait && !is_rod) return "赠品状态已变化，请重新核对。";
    const KeyView mark = is_bait ? KeyView("bait_ready") : KeyView("rod_presented");
    trading.state.inventories.edit("shop")[KEY][mark] = true;
    sync_offers(trading);
    return "";
}

// What is agreed.

static List ask_first(Trading& trading) {
    const Int today = trading.state.day;
    const Dict bond{{"version", 2},         {"target_species", "spotted_scat"},
                    {"started_day", today}, {"visit_due", today + DAYS},
                    {"batch", 1},           {"bait_left", BATCH},
                    {"bait_ready", false},  {"bait_due", today + DAYS},
                    {"completed_day", 0},   {"rod_presented", false},
                    {"rod_claimed", false}};
    trading.state.inventories.edit("shop")[KEY] = bond;
    return {format_text("下次去湖湾渔站，替我留意一条%s？圆圆的铜金色鱼身，带黑斑，钓到了带回来卖给我。",
                        target_name(bond)),
            "我带了三份特制饵，放柜台上，不收钱。装到鱼竿上再抛，没钓到也别急，过几天我再来。"};
}

// Between his visits he comes like anybody else. With his fish in the shop he wants nothing but that.
static bool finds_his_fish(const Trading& trading) {
    const Dict bond = record(trading.state);
    return is_open(bond) && can_ask(trading.customer()) &&
           std::ranges::any_of(trading.state.items().dict(), [&](const auto& entry) {
               return accepts_fish(bond, entry.value) &&
                      entry.value["inventory"] != FishingCapacity::CATCH_GRID;
           });
}

List greeting(Trading& trading) {
    GameState& state = trading.state;
    if (!active(trading.customer())) {
        if (!finds_his_fish(trading)) return {};
        ask_for_fish(trading.edit_customer());
    }
    if (record(state).empty()) return ask_first(trading);
    Edit bond = state.inventories.edit("shop")[KEY];
    bond["visit_due"] = state.day + DAYS;
    if (!is_open(bond)) {
        if (bond["rod_claimed"].flag()) return {};
        return {"上次那条鱼不错。答应你的归潮竿还给你留着，放柜台上，不收钱。"};
    }
    if (bond["bait_left"] == 0 && state.day >= bond["bait_due"].whole()) {
        bond["batch"] += 1;
        bond["bait_left"] = BATCH;
        bond["bait_ready"] = false;
        bond["bait_due"] = state.day + DAYS;
        sync_offers(trading);
    }
    const std::string fish = target_name(bond);
    if (bond["bait_left"].whole() > 0)
        return {format_text("%s钓上来了吗？没钓到不急。饵给你留在柜台上，照常免费拿。", fish)};
    return {format_text("%s钓上来了吗？带回来照常卖给我就行，过几天我再捎饵来。", fish)};
}

void purchased(Trading& trading, const Value& lines) {
    GameState& state = trading.state;
    if (!active(trading.customer()) || record(state).empty()) return;
    Edit bond = state.inventories.edit("shop")[KEY];
    for (const Value& line : lines.list()) {
        if (line["key"] == bait_offer(bond)) bond["bait_left"] -= line["quantity"];
        if (line["key"] == ROD_OFFER) bond["rod_claimed"] = true;
    }
    StoryItemRules::migrate(state);
    sync_offers(trading);
}

void sold(Trading& trading, const Value& customer, const Value& item) {
    GameState& state = trading.state;
    const Dict known = record(state);
    if (!active(customer) || !is_open(known) || !accepts_fish(known, item)) return;
    Edit bond = state.inventories.edit("shop")[KEY];
    bond["completed_day"] = state.day;
    bond["bait_left"] = 0;
    bond["rod_presented"] = false;
    FishingCapacity::ensure(state);
    CustomerSocial::say(trading.edit_customer(), THANKS);
    sync_offers(trading);
}

static std::string dates_error(const Value& bond, Int day) {
    const auto at = [&](const KeyView& key) { return bond[key].whole(); };
    const Int started = at("started_day"), done = at("completed_day");
    if (started < 1 || started > day || done > day || at("batch") < 1 || at("bait_left") > BATCH)
        return "钓鱼约定日期或数量无效。";
    if (at("visit_due") < started || at("visit_due") > day + DAYS || at("bait_due") < started + DAYS ||
        at("bait_due") > day + DAYS || at("batch") > 1 + (day - started) / DAYS)
        return "钓鱼约定回访或饵料批次无效。";
    return done > 0 && (done < started || at("bait_left") != 0) ? "钓鱼约定完成记录不一致。" : "";
}

std::string validation_error(const Value& bond, Int day) {
    const auto are = [&](bool (*test)(const Value&), std::initializer_list<KeyView> keys) {
        return std::ranges::all_of(keys, [&](const KeyView& key) { return test(bond[key]); });
    };
    const bool is_known = bond["version"].is_nothing() || bond["version"].is_whole(1, 2);
    if (!bond.is_dict() || !is_known) return "钓鱼约定记录无效。";
    if (!is_first(bond) && bond["target_species"] != "spotted_scat") return "钓鱼约定目标鱼无效。";
    if (!are([](const Value& number) { return number.is_whole(0, INT64_MAX); },
             {"started_day", "visit_due", "batch", "bait_left", "bait_due", "completed_day"}))
        return "钓鱼约定数值无效。";
    if (!are([](const Value& mark) { return mark.is_flag(); },
             {"bait_ready", "rod_presented", "rod_claimed"}))
        return "钓鱼约定领取标记无效。";
    if (std::string fault = dates_error(bond, day); !fault.empty()) return fault;
    const bool was_presented = bond["rod_presented"].flag(), was_claimed = bond["rod_claimed"].flag();
    if (is_open(bond) && (was_presented || was_claimed)) return "钓鱼奖励尚未解锁。";
    if (was_claimed && !was_presented) return "钓鱼奖励领取记录不一致。";
    const bool has_receipt = was_claimed && bond["rod_uid"].is_whole(1, INT64_MAX);
    return bond.has("rod_uid") && !has_receipt ? "剧情鱼竿领取凭据无效。" : "";
}

}  // namespace FishingBond
