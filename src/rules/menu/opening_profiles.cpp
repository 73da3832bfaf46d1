#include "rules/menu/opening_profiles.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/opening_supplies.h"
#include "rules/trade/trading.h"

namespace OpeningProfiles {

static const Content::Once<std::vector<Profession>> CAREERS([] {
    std::vector<Profession> jobs;
    for (const Content::Row& row : Content::Table("professions.tsv")) {
        Profession job{.id = row.text("id"),
                       .name = row.text("name"),
                       .hint = row.text("hint"),
                       .story = row.text(row.is_empty("story") ? "hint" : "story"),
                       .assets = row.text("assets"),
                       .perk = row.text("perk"),
                       .brief_perk = row.text("brief_perk"),
                       .brief_assets = row.text("brief_assets"),
                       .cash = row.whole("cash"),
                       .facilities = row.words("facilities"),
                       .plans = row.words("plans"),
                       .goods = row.amounts("goods"),
                       .bag = row.words("bag"),
                       .basket = row.amounts("basket"),
                       .weapon = row.text("weapon"),
                       .contact = row.text("contact"),
                       .faction = row.text("faction"),
                       .friendship = row.whole("friendship"),
                       .reputation = row.whole("reputation"),
                       .announced = row.whole("announced", 0) != 0};
        const List animals = row.words("animals");
        for (const Value& word : animals.list()) {
            if (!is_one_of(word, {"rat", "chicken", "female", "male"})) row.fault("animals", "what is that?");
            if (job.animal.empty()) {
                job.animal = word;
            } else {
                job.sexes.push(word);
            }
        }
        jobs.push_back(job);
    }
    return jobs;
});

static const Content::Once<std::vector<Profession>> JOBS([] {
    std::vector<Profession> jobs = *CAREERS;
    std::erase_if(jobs, [](const Profession& career) { return career.announced; });
    return jobs;
});

// Luggage of a fixed kind. New shops choose theirs; the others are known to the records of earlier ones.
static const StartingBag BAGS[] = {
    {"supplies", "自选携带物", "8点自由搭配"},
    {"cash", "应急零钱", "额外 30 现金", 30},
    {"food", "备用口粮", "口粮 2 份、食用水 1 瓶", 0, Dict{{"meal", 2}, {"water", 1}}},
    {"smoke", "私藏的烟", "普通香烟 1 包、散烟 5 根", 0, Dict{{"cigarette", 1}, {"cigarette_single", 5}}},
};

const std::vector<Profession>& careers() { return *CAREERS; }
const std::vector<Profession>& professions() { return *JOBS; }
std::span<const StartingBag> bags() { return BAGS; }

const Profession* find_profession(const std::string& id) {
    const auto found = std::ranges::find(*CAREERS, id, &Profession::id);
    return found == CAREERS->end() ? nullptr : &*found;
}

bool is_profession(const std::string& id) {
    const Profession* career = find_profession(id);
    return career && !career->announced;
}

const StartingBag* find_bag(const std::string& id) {
    const auto found = std::ranges::find(BAGS, id, &StartingBag::id);
    return found == std::end(BAGS) ? nullptr : found;
}

Dict starter_goods(const Profession& job) {
    Dict goods = job.goods;
    if (!goods.has(job.weapon)) goods.set(job.weapon, 1);
    return goods;
}

Dict common_furniture() { return {{"crate", 1}, {"bag", 1}, {"workbench", 1}}; }
Dict common_provisions() { return {{"meal", 4}, {"water", 3}}; }

// Where what doesn't lie on the floor is to be found. Whoever has assets to show has read of his bag there.
static std::string whereabouts(const Profession& job, const std::string& kind) {
    if (job.basket.has(kind)) return format_text("（车篮内%d份，其余店内）", job.basket[kind]);
    return job.assets.empty() && job.bag.contains(kind) ? "（背包内）" : "";
}

std::vector<StartingThing> starting_things(const Profession& job) {
    std::vector<StartingThing> things;
    const auto add = [&](const char* pattern, const std::string& kind, Int count) {
        things.push_back({format_chosen(pattern, ItemCatalog::name_of(kind), count), kind});
    };
    if (!job.assets.empty()) things.push_back({"职业资产：" + job.assets, ""});
    for (const std::string& kind : job.facilities.list()) add("%s ×%d", kind, 1);
    if (job.animal == "rat") things.push_back({"一对成年鼠，食槽已补充", job.animal});
    if (job.animal == "chicken") things.push_back({"两只成年母鸡，食槽已补充", job.animal});
    const Dict goods = starter_goods(job);
    for (const auto& [key, count] : goods.dict()) {
        const std::string kind(key.text());
        add("%s ×%d", kind, count.whole());
        things.back().text += whereabouts(job, kind) + (kind == job.weapon ? " · 耐用Ⅰ" : "");
    }
    for (const Dict& common : {common_furniture(), common_provisions()}) {
        for (const auto& [kind, count] : common.dict())
            add("共有：%s ×%d", std::string(kind.text()), count.whole());
    }
    return things;
}

std::string identity(const GameState& state) { return state.inventories["shop"]["opening"]["id"]; }

std::string name_in(const Value& save) {
    const Profession* job = find_profession(save["inventories"]["shop"]["opening"]["id"]);
    return job ? job->name : "自由经营";
}

Lines grant_profession_facilities(GameState& state) {
    const std::string id = identity(state);
    if (id.empty() || state.inventories["shop"]["opening"]["profession_revision"].whole() >= 1) return {};

    const bool draws_water = is_one_of(id, {"water", "farmer"});
    const bool has_pit = state.first_of("water_pit") != 0;
    const Dict unused_today{{"water_ml", 0}, {"water_day", state.day - 1}};
    if (draws_water && !has_pit && !OpeningSupplies::give(state, "water_pit", 1, unused_today))
        return {"职业设备还没地方摆，整理出空位后，下一早会补上。"};

    state.inventories.edit("shop")["opening"]["profession_revision"] = 1;
    if (draws_water) return {"职业设备已补齐，今天可以用起来了。"};
    if (id == "mechanic") return {"职业资料已更新，原有设备继续保留。"};
    return {};
}

void setup_trade(Trading& trading) {
    const Profession* job = find_profession(identity(trading.state));
    if (!job) return;
    trading.relationships.contacts.edit(job->contact)["score"] = job->friendship;
    if (!job->faction.empty()) trading.relationships.factions.set(job->faction, job->reputation);
}

namespace {

// What the first customer of a profession says, and how much of its goods he wants.
struct FirstVisit {
    std::string_view job, line;
    Int material = 0;
    bool asks_nothing = false;  // whatever he had meant to order
};
constexpr FirstVisit FIRST_VISITS[] = {
    {"farmer", "有新鲜菜吗？给我拿两份，回去给家里添个菜。"},
    {"water", "老板，弄点干净的水吧。净水器先用起来，我晚些再来看看。"},
    {"rat_keeper", "你带来的肉块我收两份。种鼠留好，以后还能长久做生意。", 4},
    {"chicken_keeper", "有鸡蛋吧？给我拿两枚，回去煮给孩子吃。"},
    {"guard", "老伙计，也开上店了？要出去找货，记得带好武器和药。", 0, true},
    {"scavenger", "老朋友，手里有什么用得上的零件？我收一点。", 8},
};

void move_to_front(List& customers, const std::string& contact) {
    const auto& queue = customers.list();
    const auto friendly = std::ranges::find(
        queue, contact, [](const Value& customer) -> const std::string& { return customer["contact"]; });
    if (friendly == queue.end()) return;
    List others;
    for (const Value& customer : queue) {
        if (&customer != &*friendly) others.push(customer);
    }
    others.insert(0, *friendly);
    customers = others;
}

}  // namespace

void visitors(Trading& trading) {
    const Profession* job = find_profession(identity(trading.state));
    if (!job || trading.state.day != 1 || trading.customers.empty()) return;
    move_to_front(trading.customers, job->contact);
    Edit first = trading.customers.edit(0);
    first["social"]["temper"] = "easy";
    first["social"]["opening_guide"] = true;  // he doesn't walk out, whatever is asked of him
    if (job->id != "cook" && first["request"]["type"] == "custom") first["request"] = Dict();

    const auto visit = std::ranges::find(FIRST_VISITS, job->id, &FirstVisit::job);
    if (visit == std::end(FIRST_VISITS)) return;
    first["social"]["last_line"] = visit->line;
    if (visit->material > 0) first["demand"]["material"] = visit->material;
    if (visit->asks_nothing) first["request"] = Dict();
}

}  // namespace OpeningProfiles
