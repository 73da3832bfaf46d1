// The day's customers, what they offer, and what they have left with the shop or owe it.
#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/day/checks.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/livestock/seed_traits.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/relationships.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/story_progress.h"

namespace SnapshotChecks {

namespace {

// Its entries are the customer's own record, so a key in the table below means a field of the
// customer.
struct SavedCustomer {
    const SavedWorld& world;
    const Value& entries;
};
using Customer = const SavedCustomer&;

// The entries inherited from Goods are the state of the offer. Keys in its table therefore look
// there, while price and quantity have to be read through the record.
struct SavedOffer : Goods {
    const Value& customer;
};
using Offer = const SavedOffer&;

// The flags are read ahead for the last check. By then the earlier ones have made sure that they
// are flags.
struct SavedBargain {
    const Value& entries;
    bool used = entries["used"].flag(), accepted = entries["accepted"].flag(),
         honored = entries["honored"].flag();
};
using Bargain = const SavedBargain&;

// An empty mode is allowed here, but the last bargain check refuses it once a bargain was used.
bool trade_mode(const Value& mode) { return mode == "" || mode == "sell" || mode == "buy"; }

constexpr Check<SavedBargain> BARGAIN[] = {
    {[](Bargain bargain) { return bargain.entries.is_dict(); }, "存档缺少议价记录。"},
    {[](Bargain bargain) {
         return bargain.entries["used"].is_flag() && bargain.entries["accepted"].is_flag() &&
                bargain.entries["honored"].is_flag();
     },
     "存档议价状态无效。"},
    {[](Bargain bargain) {
         return bargain.entries["roll"].is_whole(0, 99) && bargain.entries["chance"].is_whole(0, 100) &&
                bargain.entries["lines"].is_list() && trade_mode(bargain.entries["mode"]);
     },
     "存档议价数值无效。"},
    {[](Bargain bargain) {
         // Before a bargain is used, nothing can be accepted or honored. Afterwards the result
         // must follow from the numbers: with a chance of 40, a roll of 39 is accepted and 40 is
         // not. A chance of 0 never wins and 100 always does, as the roll ends at 99. Only a won
         // bargain can be honored.
         if (!bargain.used) return !bargain.accepted && !bargain.honored;
         const bool won = bargain.entries["roll"].whole() < bargain.entries["chance"].whole();
         return bargain.accepted == won && (won || !bargain.honored) && bargain.entries["mode"] != "" &&
                !bargain.entries["lines"].empty();
     },
     "存档议价结果不一致。"},
};

// The first check makes quantity and price whole numbers within bounds, on which the check of
// gifts below builds.
constexpr Check<SavedOffer> OFFER[] = {
    {[](Offer offer) {
         return offer.record["id"].is_text() && offer.definition.exists() &&
                whole<0, MOST_UNITS>(offer.record["quantity"]) &&
                whole<0, MOST_MONEY>(offer.record["price"]) && offer.entries.is_dict();
     },
     "存档供货信息无效。"},
    {[](Offer offer) {
         // A price of 0 marks a gift, which may not exceed what the customer gives for free: with
         // a limit of 2, a quantity of 3 is refused. A negative limit refuses even a quantity of
         // 0.
         if (offer.record["price"].whole() > 0) return true;
         const Int gifts = FishingBond::free_limit(offer.world.shop, offer.customer, offer.record);
         return gifts >= 0 && gifts >= offer.record["quantity"].whole();
     },
     "存档赠品领取记录无效。"},
    {[](Offer offer) { return SeedTraits::traits_error(offer.kind, offer.entries); }},
    {"facility_level", is_level<SavedOffer>, "供货设施等级无效。"},
    {"durability", is_durability<SavedOffer>, "存档供货武器耐久无效。"},
    {"loaded", is_magazine<SavedOffer>, "存档供货弹匣数量无效。"},
    {[](Offer offer) { return !offer.record.has("base_price") || whole<1>(offer.record["base_price"]); },
     "存档供货基础价无效。"},
    {"born_day", is_batch_day<SavedOffer>, "存档供货食品批次无效。"},
};

// The first check has to stay in front: it makes sure of the demand and the offers, which the last
// two walk through.
constexpr Check<SavedCustomer> CUSTOMER[] = {
    {[](Customer customer) {
         return whole<0>(customer.entries["budget"]) && customer.entries["demand"].is_dict() &&
                customer.entries["offers"].is_list() && customer.entries["name"].is_text();
     },
     "存档客户信息不完整。"},
    {"trade_role", [](const Value& role) { return role == "buyer" || role == "seller" || role == "both"; },
     "存档客人买卖身份无效。"},
    {[](Customer customer) {
        const Dict bookings = customer.world.shop["small_orders"];
        return BulkOrders::client_error(customer.entries, bookings, customer.world.day);
    }},
    {[](Customer customer) { return ShopVisitorEvents::validate(customer.entries); }},
    {[](Customer customer) { return StoryProgress::client_error(customer.entries); }},
    {"request", [](const Value& request) { return CustomerRequests::validation_error(request); }},
    {"contact", [](const Value& contact) { return Relationships::is_contact(contact); },
     "存档熟客身份无效。"},
    {"social", [](const Value& social) { return CustomerSocial::validate(social); }},
    {"sold_today",
     [](const Value& sold) {
         // An empty record passes. Otherwise each kind of goods needs both numbers, neither below
         // 0.
         return sold.is_dict() && std::ranges::all_of(sold.dict(), [](const auto& goods) {
                    return are_counts(goods.value, {"units", "paid"});
                });
     },
     "存档顾客卖货记录无效。"},
    {"loyal_supply", flag, "存档熟客供货标记无效。"},
    {"wealth_funded", flag, "存档来客标记无效。"},
    {"repair_attracted", flag, "存档来客标记无效。"},
    {"repair_attracted",
     [](const Value& attracted, Customer customer) {
         // The check before this one has already made sure of the flag. A false flag asks for
         // nothing, a true one needs a repair request.
         return !attracted.flag() || customer.entries["request"]["type"] == "repair";
     },
     "维修来客缺少委托。"},
    {"price_rules",
     [](const Value& rules) {
         return is_one_of(rules["market"], {"normal", "water", "food"}) &&
                ItemCatalog::get_definition(rules["favorite"]).exists() && rules["premium"].is_whole(0, 50);
     },
     "存档顾客价格规则无效。"},
    {[](Customer customer) {
        // Worlds of an older schema than 4 pass without a record of bargaining.
        if (customer.world.schema < 4) return std::string();
        return first_error<SavedBargain>(BARGAIN, {customer.entries["bargain"]});
    }},
    {[](Customer customer) {
         const auto& demand = customer.entries["demand"].dict();
         return std::ranges::all_of(demand,
                                    [](const auto& wish) { return whole<0, MOST_UNITS>(wish.value); });
     },
     "存档顾客需求无效。"},
    {[](Customer customer) {
        // Each offer goes through its own table, together with the customer, whom the check of
        // gifts needs. The first fault in any offer is the customer's fault.
        for (const Value& offer : customer.entries["offers"].list()) {
            const SavedOffer saved{{customer.world, offer}, customer.entries};
            if (std::string error = first_error<SavedOffer>(OFFER, saved); !error.empty()) return error;
        }
        return std::string();
    }},
};

// The amount is fixed, so any other sum is refused, even a smaller one.
bool is_loan(const Value& loan) {
    return whole<1>(loan["due"]) && loan["amount"] == ShopVisitorEvents::LOAN &&
           Relationships::is_contact(loan["contact"]);
}

// What a customer says of the equipment that he left for repair.
bool has_left(const Value& customer, const Value& item) {
    const Value& request = customer["request"];
    // The kind must be text, or an item that doesn't exist would match a request without a kind.
    // The owner is stored as text, so the customer's id is turned into text before the two are
    // compared.
    return item["kind"].is_text() && item["kind"] == request["kind"] && request.has("agreed_fee") &&
           item["state"]["repair_owner"] == to_text(customer["id"]);
}

bool waits_for(const Value& customer, const Value& item) {
    const Value& request = customer["request"];
    // A request that doesn't say whether it is done counts as done, so nobody waits for its item.
    return request["item_uid"] == item["uid"] && !request.get("done", true) &&
           item["state"]["repair_owner"] == to_text(customer["id"]);
}

}  // namespace

std::string loans_error(const SavedWorld& world) {
    const Value& loans = world.shop["visitor_loans"];
    // A shop without any loans is fine, but an entry that is there must be a list.
    const bool sound = !world.shop.has("visitor_loans") || loans.is_list();
    return sound && std::ranges::all_of(loans.list(), is_loan) ? "" : "借款记录无效。";
}

std::string customers_error(const SavedWorld& world) {
    for (const Value& customer : world.entries["customers"].list()) {
        if (std::string error = first_error<SavedCustomer>(CUSTOMER, {world, customer}); !error.empty())
            return error;
    }
    return "";
}

// Requests and items must agree in both directions. First every request that names an item is
// checked against it, then every item with a repair owner is checked for a customer who waits for
// it.
std::string commissions_error(const SavedWorld& world) {
    const auto& customers = world.entries["customers"].list();
    for (const Value& customer : customers) {
        const Value& request = customer["request"];
        if (request.has("item_uid") && !has_left(customer, world.items[request["item_uid"]]))
            return "维修委托与装备不一致。";
    }
    // The second half depends on the customers as well as the items. While the customers are as
    // they were in the sound world, only changed items need a look, otherwise all do.
    const Value& judged = world.items_judged_by(world.entries["customers"], world.sound["customers"]);
    for (const auto& [uid, item] : judged.dict()) {
        const Value& state = item["state"];
        if (!state.has("repair_owner")) continue;
        // Until it is given back, such an item has to be locked and lie in a repair bench.
        const Value& place = world.inventories[item["inventory"]];
        if (!state["repair_owner"].is_text() || !state["locked"].flag() || place["kind"] != "repair_bench")
            return "客人装备必须留在维修台。";
        // A finished request no longer counts, so an item that still names its owner after the
        // repair is done is refused.
        if (std::ranges::none_of(customers, [&](const Value& customer) { return waits_for(customer, item); }))
            return "客人装备缺少维修委托。";
    }
    return "";
}

}  // namespace SnapshotChecks
