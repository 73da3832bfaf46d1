#include "rules/trade/relationships.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/customer_visits.h"

namespace {

constexpr Int FIRST_ORDER_DAY = 6, DAYS_FOR_ORDER = 2;
constexpr Int MOST_HELP_A_DAY = 30;
constexpr Int FRIENDLY = 20;  // from that standing on

// Who places orders, in the order of their turns.
struct OrderTemplate {
    const char *contact, *kind;
    Int quantity, payout;
};
constexpr OrderTemplate REQUESTS[] = {{"merchant", "cloth", 5, 25},
                                      {"ahe", "water", 2, 14},
                                      {"laozhou", "grain", 3, 12},
                                      {"linlan", "ammo", 6, 16}};

struct People {
    std::vector<Contact> rows;
    Dict places;
};

const Content::Once<People> PEOPLE([] {
    People people;
    for (const Content::Row& row : Content::Table("contacts.tsv")) {
        Contact contact{row.text("contact"), row.text("name"),   row.text("faction"),
                        row.text("regular"), row.whole("units"), row.whole("premium")};
        if (std::ranges::find(Relationships::FACTIONS, contact.faction, &Relationships::Faction::id) ==
            std::end(Relationships::FACTIONS))
            row.fault("faction", "there is no such faction");
        people.places.set(contact.id, people.rows.size());
        people.rows.push_back(contact);
    }
    return people;
});

Dict new_score() { return {{"score", 0}, {"supply_day", 0}, {"gift_day", 0}}; }

Dict new_standings() {
    Dict standings;
    for (const auto& faction : Relationships::FACTIONS) standings.set(faction.id, 0);
    return standings;
}

void fill_up(Dict& scores) {
    for (const Contact& contact : Relationships::all_contacts()) {
        if (!scores.has(contact.id)) scores.set(contact.id, new_score());
    }
}

Int within(Int value, Int least, Int most) { return std::clamp(value, least, most); }

}  // namespace

const std::vector<Contact>& Relationships::all_contacts() { return PEOPLE->rows; }

const Contact& Relationships::get_contact(const KeyView& id) {
    static const Contact STRANGER;
    const Value* place = PEOPLE->places.find(id);
    return place ? PEOPLE->rows[static_cast<std::size_t>(place->whole())] : STRANGER;
}

bool Relationships::is_contact(const KeyView& id) { return PEOPLE->places.has(id); }

const std::string& Relationships::faction_of(const KeyView& contact) {
    static const std::string SURVIVORS = "survivors";
    return is_contact(contact) ? get_contact(contact).faction : SURVIVORS;
}

const char* Relationships::rank_name(Int standing) {
    if (standing >= 60) return "信赖";
    if (standing >= FRIENDLY) return "友好";
    if (standing <= -40) return "敌对";
    return standing < 0 ? "冷淡" : "中立";
}

Relationships::Relationships() : factions(new_standings()) { fill_up(contacts); }

void Relationships::change_score(const KeyView& contact, Int amount) {
    if (!contacts.has(contact)) return;
    contacts.edit(contact)["score"] = within(sum(score(contact), amount), 0, MOST_SCORE);
}

void Relationships::change_reputation(Int amount) {
    reputation = within(sum(reputation, amount), -MOST_STANDING, MOST_STANDING);
}

void Relationships::change_standing(const KeyView& faction, Int amount) {
    if (!factions.has(faction)) return;
    factions.set(faction, within(sum(standing(faction), amount), -MOST_STANDING, MOST_STANDING));
}

void Relationships::record_trade(const std::string& contact, Int day, bool sale, bool actual_concession) {
    if (!contacts.has(contact)) return;
    if ((sale || contact == "merchant") && contacts[contact]["supply_day"] != day) {
        contacts.edit(contact)["supply_day"] = day;
        change_score(contact, 2);
        change_reputation(1);
    }
    if (actual_concession && values_discount(contact, day)) {
        contacts.edit(contact)["gift_day"] = day;
        change_score(contact, 1);
        change_reputation(1);
    }
}

bool Relationships::values_discount(const std::string& contact, Int day) const {
    return contacts[contact]["gift_day"] != day;
}

bool Relationships::values_assistance(const std::string& contact, Int day) const {
    const Value& known = contacts[contact];
    return known["help_day"] != day || known["help_value"].whole() < MOST_HELP_A_DAY;
}

void Relationships::record_assistance(const std::string& contact, Int day, Int value) {
    if (value <= 0 || !contacts.has(contact)) return;
    Edit known = contacts.edit(contact);
    const Int before = known["help_day"] == day ? known["help_value"].whole() : 0;
    const Int after = std::min(MOST_HELP_A_DAY, sum(before, value));
    known["help_day"] = day;
    known["help_value"] = after;
    change_score(contact, after / 5 - before / 5);
    change_reputation(after / 10 - before / 10);
    change_standing(faction_of(contact), after / 15 - before / 15);
}

void Relationships::record_bad_display(Int day) {
    constexpr Int MOST_LOSS = 2;
    if (day <= quality_day) return;
    quality_day = day;
    quality_loss = std::min(MOST_LOSS, reputation + MOST_STANDING);
    change_reputation(-quality_loss);
}

bool Relationships::supply_bonus(const std::string& contact) const {
    return reputation >= 52 && score(contact) >= 4 && CustomerTradeRoles::for_contact(contact) != "buyer";
}

double Relationships::price_factor(const KeyView& contact) const {
    return standing(faction_of(contact)) >= FRIENDLY ? 0.97 : 1;
}

bool Relationships::awaits_order(Int day) const {
    return order["status"] == "open" && order["due_day"].whole() >= day;
}

void Relationships::begin_day(Int day) {
    if (day < FIRST_ORDER_DAY || reputation < 55) return;
    if (awaits_order(day) || order["issued_day"] == day) return;
    constexpr Int COUNT = std::ssize(REQUESTS);
    for (Int turn = 0; turn < COUNT; ++turn) {
        const OrderTemplate& request = REQUESTS[(day + turn) % COUNT];
        if (score(std::string_view(request.contact)) < 4) continue;
        order = Dict{{"kind", request.kind},     {"quantity", request.quantity},
                     {"payout", request.payout}, {"contact", request.contact},
                     {"issued_day", day},        {"due_day", day + DAYS_FOR_ORDER},
                     {"status", "open"}};
        return;
    }
}

void Relationships::complete_order() {
    const std::string contact = order["contact"];
    change_score(contact, 2);
    change_reputation(2);
    change_standing(faction_of(contact), 5);
    order.set("status", "delivered");
}

std::string Relationships::faction_description() const {
    std::string text = "阵营声望（-1000～1000）\n";
    for (const Faction& faction : FACTIONS) {
        const Int value = standing(faction.id);
        text += format_text("%s：%d · %s\n", faction.name, value, rank_name(value));
    }
    return text + "完成所属熟客订单：该阵营 +5。" + FRIENDS_ASK_LESS + "普通议价不扣声望。";
}

// Saving and loading.

Dict Relationships::snapshot() const {
    return {{"contacts", contacts},
            {"reputation", reputation},
            {"factions", factions},
            {"order", order},
            {"visits", visits},
            {"quality_day", quality_day},
            {"quality_loss", quality_loss},
            {"said", said}};
}

void Relationships::restore(const Value& record) {
    visits = record["visits"];
    quality_day = record["quality_day"].whole();
    quality_loss = record["quality_loss"].whole();
    said = record["said"];
    reputation = record["reputation"].whole();
    contacts = record["contacts"];
    fill_up(contacts);
    factions = record.has("factions") ? Dict(record["factions"]) : new_standings();
    order = record["order"];
}

namespace {

std::string quality_error(const Value& record, Int day) {
    if (!record.has("quality_day") && !record.has("quality_loss")) return "";
    const Value &lost_on = record["quality_day"], &loss = record["quality_loss"];
    const bool is_sound = lost_on.is_whole(0, day) && loss.is_whole(0, 2) && (lost_on != 0 || loss == 0);
    return is_sound ? "" : "存档品质信誉记录无效。";
}

std::string standings_error(const Value& record) {
    if (!record.has("factions")) return "";
    const Value& standings = record["factions"];
    if (!standings.is_dict() || standings.size() != std::ssize(Relationships::FACTIONS))
        return "阵营声望记录无效。";
    for (const auto& faction : Relationships::FACTIONS) {
        if (!standings[faction.id].is_whole(-Relationships::MOST_STANDING, Relationships::MOST_STANDING))
            return "阵营声望超出范围。";
    }
    return "";
}

std::string score_error(const Value& known, Int day) {
    if (!known.is_dict()) return "存档缺少熟客关系。";
    if (!SnapshotChecks::are_counts(known, {"score", "supply_day", "gift_day"})) return "存档熟客数值无效。";
    const bool was_helped = known.has("help_day") || known.has("help_value");
    if (was_helped &&
        (!known["help_day"].is_whole(0, day) || !known["help_value"].is_whole(0, MOST_HELP_A_DAY)))
        return "让利记录无效。";
    const bool is_sound = known["score"].whole() <= Relationships::MOST_SCORE &&
                          known["supply_day"].whole() <= day && known["gift_day"].whole() <= day;
    return is_sound ? "" : "存档熟客日期或分数无效。";
}

std::string names_error(const Value& contacts) {
    const auto is_stranger = [](const auto& entry) { return !Relationships::is_contact(entry.key); };
    const bool is_sound = contacts.size() >= 3 && std::ranges::none_of(contacts.dict(), is_stranger);
    return is_sound ? "" : "存档熟客名单无效。";
}

std::string scores_error(const Value& contacts, Int day) {
    for (const Contact& contact : Relationships::all_contacts()) {
        const bool is_needed = is_one_of(contact.id, {"ahe", "laozhou", "linlan"});
        if (!is_needed && !contacts.has(contact.id)) continue;
        if (std::string error = score_error(contacts[contact.id], day); !error.empty()) return error;
    }
    return "";
}

std::string order_error(const Value& order, Int day) {
    if (order.empty()) return "";
    const auto* request = std::ranges::find_if(
        REQUESTS, [&](const OrderTemplate& one) { return order["contact"] == one.contact; });
    const Int issued = order["issued_day"].whole();
    if (request == std::end(REQUESTS) || (order["status"] != "open" && order["status"] != "delivered") ||
        !order["issued_day"].is_whole(FIRST_ORDER_DAY, day) || order["due_day"] != issued + DAYS_FOR_ORDER)
        return "存档订单日期或状态无效。";
    const bool is_as_asked = order["kind"] == request->kind && order["quantity"] == request->quantity &&
                             order["payout"] == request->payout;
    return is_as_asked ? "" : "存档订单货物或报酬无效。";
}

}  // namespace

std::string Relationships::validation_error(const Value& record, Int day) {
    if (!record["reputation"].is_whole(-MOST_STANDING, MOST_STANDING) || !record["contacts"].is_dict() ||
        !record["order"].is_dict())
        return "存档信誉记录无效。";
    const Value& contacts = record["contacts"];
    const std::string errors[] = {record.has("visits") ? CustomerVisits::validate(record["visits"]) : "",
                                  quality_error(record, day),
                                  names_error(contacts),
                                  standings_error(record),
                                  scores_error(contacts, day),
                                  order_error(record["order"], day)};
    const auto* first = std::ranges::find_if(errors, [](const auto& error) { return !error.empty(); });
    return first == std::end(errors) ? "" : *first;
}
