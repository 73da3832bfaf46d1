/*
 * Reads the spoken lines from the content tables and chooses what a customer says. The tables
 * become three maps: variants by line id, greetings by "contact occasion", and line ids by
 * "contact occasion". `line` picks a variant from the record alone, so the same record gives the
 * same words. `fresh_line` and `opening` also look into `relationships.said`, where hashes of the
 * last words are kept, and write to it, so calling them twice may give different words.
 */
#include "rules/trade/dialogue_copy.h"

#include <algorithm>
#include <unordered_map>

#include "base/chance.h"
#include "base/content.h"
#include "base/text.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"

namespace {

const std::string& spoken(const Content::Row& row) {
    if (row.is_empty("text")) row.fault("text", "there is none; are there tabs between the columns?");
    return row.text("text");
}

using Lines = std::unordered_map<std::string, std::vector<std::string>>;

const Content::Once<Lines> LINES([] {
    Lines lines;
    for (const char* file : {"dialogue.tsv", "street_story.tsv"}) {
        // Rows that share an id are its variants, in the order of the files. `line` chooses by
        // position, so moving or adding a row changes who says what.
        for (const Content::Row& row : Content::Table(file)) lines[row.text("line")].push_back(spoken(row));
    }
    return lines;
});

// Under a misspelt name or occasion a line would never be heard.
void expect_neighbour(const Content::Row& row, std::initializer_list<std::string_view> occasions) {
    if (!Relationships::is_contact(row.text("who"))) row.fault("who", "nobody is called so");
    if (!is_one_of(row.text("when"), occasions)) row.fault("when", "there is no such occasion");
}

// By "contact occasion", here and below.
const Content::Once<Lines> GREETINGS([] {
    Lines greetings;
    for (const Content::Row& row : Content::Table("greetings.tsv")) {
        expect_neighbour(row, {"opener", "greeting", "only sells", "fish on show", "no fish on show",
                               "potatoes", "lamp still out"});
        greetings[row.text("who") + " " + row.text("when")].push_back(spoken(row));
    }
    return greetings;
});

// The lines that belong to one contact, by their ids.
const Content::Once<std::unordered_map<std::string, std::string>> PEOPLE([] {
    std::unordered_map<std::string, std::string> people;
    for (const Content::Row& row : Content::Table("dialogue.tsv")) {
        const std::string& who = row.text("who");
        // These speakers are no contacts, and `expect_neighbour` would fault them. Their lines are
        // reached by id through LINES.
        if (is_one_of(who, {"customer", "notice", "guide"}) || CustomerSocial::is_temper(who)) continue;
        expect_neighbour(row, {"normal", "familiar", "hobby", "buy", "sell", "lamp: bought a battery",
                               "lamp: bought a candle", "lamp: it was a candle"});
        // The id is kept, not the text, so all variants under that id remain available. If two ids
        // share a contact and an occasion, the later row wins.
        people[who + " " + row.text("when")] = row.text("line");
    }
    return people;
});

std::string filled(std::string text, const Value& values) {
    // With 报价金额 given as 12, every 【报价金额】 becomes 12. A placeholder without a value stays in the
    // text as it is.
    for (const auto& [name, value] : values.dict())
        text = replaced(text, "【" + std::string(name.text()) + "】", to_text(value));
    return text;
}

constexpr std::size_t MOST_NAMED = 3;              // in one breath
constexpr Int MOST_VARIANTS = 4;                   // of a line
const std::string HELLO = "hello", WISH = "wish";  // occasions, as the lines are

// "玉米2份、盐1份等货"
std::string listed(const std::vector<std::string>& things, const char* and_more) {
    std::string text;
    // Three things are named, and `and_more` follows only if there are others: four goods give
    // three names and the ending, three give no ending.
    for (std::size_t i = 0; i < std::min(things.size(), MOST_NAMED); ++i) text += (i ? "、" : "") + things[i];
    return things.size() > MOST_NAMED ? text + and_more : text;
}

std::string what_he_brings(const Value& client) {
    Dict units;  // by kind: a hen and a cock are two chickens
    for (const Value& offer : client["offers"].list()) {
        if (offer["quantity"].whole() > 0 && FoodQuality::usable(offer))
            units.edit()[offer["kind"]] += offer["quantity"];
    }
    std::vector<std::string> goods;
    for (const auto& [kind, count] : units.dict())
        goods.push_back(format_text("%s%d份", ItemCatalog::name_of(kind), count.whole()));
    return goods.empty() ? "" : format_text("我带了%s，你看看有没有用得上的。", listed(goods, "等货"));
}

// Only the latest words of an occasion are kept, once under the contact and once under the empty
// name, which stands for whoever spoke last. `fresh_line` compares with both, so a customer
// repeats neither himself nor the one before him.
void remember(Trading& trading, const std::string& occasion, const std::string& words) {
    Edit said = trading.relationships.said.edit();
    if (!said[occasion].is_dict()) said[occasion] = Dict();
    for (const std::string& who : {trading.contact_id(), std::string()})
        said[occasion].set(who, text_hash(words));
}

// What a contact may say when he comes in; a slot of his lines adds some.
std::vector<std::string> hellos_of(const std::string& contact, const char* more = "") {
    std::vector<std::string> hellos = DialogueCopy::greetings(contact, "opener");
    std::ranges::copy(DialogueCopy::greetings(contact, "greeting"), std::back_inserter(hellos));
    for (const char* slot : {"hobby", more}) {
        if (const auto own = PEOPLE->find(contact + " " + slot); own != PEOPLE->end())
            std::ranges::copy(LINES->at(own->second), std::back_inserter(hellos));
    }
    return hellos;
}

// Whoever has been here before says the next of all that he has.
std::string next_hello(const Trading& trading, const std::string& prepared) {
    const std::string contact = trading.contact_id();
    const bool knows_us = trading.relationships.score(contact) >= Relationships::HIGH_AFFINITY;
    const char *slot = knows_us ? "familiar" : "normal", *other_slot = knows_us ? "normal" : "familiar";
    const std::vector<std::string> hellos = hellos_of(contact, slot);
    // Being found here also means that `hellos` isn't empty, so the remainder below never divides
    // by zero.
    if (std::ranges::find(hellos, prepared) == hellos.end())
        return prepared;  // today he has something to tell
    const Value& before = trading.relationships.said[HELLO][contact];
    for (const char* then : {slot, other_slot}) {  // he may have become a friend since
        // The last hello is looked up in the list that he has now, then in the one for the other
        // degree of friendship. The position found there is used for the present list: after
        // position 4 comes 5, or 0 if there are only five. If neither list has it, the prepared
        // hello stands.
        const std::vector<std::string> known = hellos_of(contact, then);
        const auto last =
            std::ranges::find_if(known, [&](const std::string& words) { return before == text_hash(words); });
        if (last != known.end())
            return hellos[static_cast<std::size_t>(last - known.begin() + 1) % hellos.size()];
    }
    return prepared;
}

// The 15 lines of a temper: seven scenes for each direction, then the agreement.
constexpr Int LINES_A_TEMPER = 15, SCENES = 7;

// The tempers follow one another in blocks of 15, in the order of TEMPER_NAMES. "shrewd" is in
// place 2, so his number 9 is 30 + 9, the line S039. Reordering that table without the lines would
// swap their voices.
std::string haggling_line(const Value& client, Int number, const Value& values) {
    const Int before = LINES_A_TEMPER * CustomerSocial::temper_of(client);
    return DialogueCopy::line(format_text("S%03d", before + number), client, values);
}

}  // namespace

namespace DialogueCopy {

// An unknown id gives an empty text, not an error.
std::string line(const std::string& id, const Value& client, const Value& values, Int salt) {
    const auto found = LINES->find(id);
    if (found == LINES->end()) return "";
    const std::vector<std::string>& variants = found->second;
    const std::string& speaker = client.has("id") ? client["id"] : client["contact"];
    const Int turn = sum(client["social"].get("rounds", 0), salt);  // each has the next variant
    // The hash gives each speaker his own starting variant, and rounds and salt move on from it.
    // With three variants, a hash of 7 and one round, 8 leaves 2, the last of them; the next round
    // starts again at 0.
    const Int choice = modulo(sum(text_hash(id + ":" + speaker), turn), std::ssize(variants));
    return filled(variants[static_cast<std::size_t>(choice)], values);
}

std::string fresh_line(Trading& trading, const std::string& id, const Value& values) {
    const Value heard = trading.relationships.said[id];
    const std::string contact = trading.contact_id();
    const auto is_worn = [&](const std::string& words) {
        return heard[contact] == text_hash(words) || heard[""] == text_hash(words);
    };
    std::string words = line(id, trading.customer(), values);
    // The salts 1 to 3 are tried after the first choice, so at most four variants are looked at.
    // If all of them are worn, as with a line that has a single variant, the last one tried is
    // said all the same.
    for (Int more = 1; more < MOST_VARIANTS && is_worn(words); ++more)
        words = line(id, trading.customer(), values, more);
    remember(trading, id, words);
    return words;
}

const std::vector<std::string>& greetings(const std::string& contact, const std::string& occasion) {
    static const std::vector<std::string> NONE;
    const auto found = GREETINGS->find(contact + " " + occasion);
    return found == GREETINGS->end() ? NONE : found->second;
}

// Friendship plays no part here, so no normal or familiar lines are among these hellos. `visit`
// may be any number, as `modulo` brings it into the list.
std::string hello(const std::string& contact, Int visit) {
    const std::vector<std::string> hellos = hellos_of(contact);
    if (hellos.empty()) return "老板，今天来看看你这儿的货。";
    return hellos[static_cast<std::size_t>(modulo(visit, std::ssize(hellos)))];
}

std::string person(const Value& client, const std::string& slot, Int score) {
    // A high score turns "normal" into "familiar" and leaves other slots alone. There is no way
    // back: a contact without a familiar line then says nothing.
    const bool knows_us = slot == "normal" && score >= Relationships::HIGH_AFFINITY;
    const auto found = PEOPLE->find(client["contact"].text() + " " + (knows_us ? "familiar" : slot));
    return found == PEOPLE->end() ? "" : line(found->second, client);
}

List opening(Trading& trading, Edit client) {
    const std::string said = CustomerSocial::dialogue(client);
    // The prepared speech is a hello, a space, and what he came for, so the first space is the
    // border. A space inside the hello itself would cut it short.
    const std::size_t hello_ends = said.find(' ');
    std::string first = next_hello(trading, said.substr(0, hello_ends));
    // The hash is taken before "又见面了。" is put in front. With it, `next_hello` wouldn't find the
    // words among his hellos the next time and would fall back to the prepared one.
    remember(trading, HELLO, first);
    const bool knows_us = trading.relationships.score(client["contact"]) >= Relationships::HIGH_AFFINITY;
    if (knows_us && CustomerPersonas::find(client["contact"])) first = "又见面了。" + first;
    CustomerSocial::say(client, first);

    List speech{first};
    const bool buys = CustomerTradeRoles::buys(client);
    // His prepared wish is used only if there is one and it still has a request behind it. A buyer
    // whose request is empty gets his wish from `buying_line`, which goes by his demand.
    const bool asks_himself = hello_ends != std::string::npos && !(buys && client["request"].empty());
    // His own words for it, unless he came with the same ones the last time.
    std::string wish = asks_himself ? said.substr(hello_ends + 1) : "";
    // Compared before `remember` overwrites it. The emptied wish is what gets remembered, so the
    // same words may be heard again the time after.
    if (trading.relationships.said[WISH][trading.contact_id()] == text_hash(wish)) wish.clear();
    remember(trading, WISH, wish);
    if (wish.empty() && buys) wish = buying_line(client);
    if (!wish.empty()) speech.push(wish);
    if (CustomerTradeRoles::sells(client)) {
        if (std::string goods = what_he_brings(client); !goods.empty()) speech.push(goods);
    }
    return speech;
}

std::string buying_line(const Value& client) {
    const Value& request = client["request"];
    if (request["type"] == "custom") {
        const ItemDefinition& wish = ItemCatalog::get_definition(request["kind"]);
        // The smaller number counts: with 3 remaining but a demand of 2 in that category, he asks
        // for 2. If either is used up, he goes on to name his open categories.
        const Int missing = std::min(request["remaining"].whole(), client["demand"][wish.category].whole());
        if (missing > 0) return format_text("今天想买%s，还缺%d份。", wish.name, missing);
    }
    std::vector<std::string> wishes;
    for (const auto& [category, count] : client["demand"].dict()) {
        const std::string name = ItemMetadata::category_label(std::string(category.text()));
        if (count.whole() > 0) wishes.push_back(format_text("%s类%d份", name, count.whole()));
    }
    return wishes.empty() ? "今天要买的已经齐了。" : format_text("今天想补些%s。", listed(wishes, "等物资"));
}

std::string negotiate(const Value& client, const std::string& mode, Scene scene, Int amount) {
    // Scenes for "sell" lie seven after those for "buy": a scene with the value 2 is number 2 when
    // the shop buys and number 9 when it sells. A new scene would run into the next group unless
    // SCENES and the tables change with it.
    const Int number = (mode == "buy" ? 0 : SCENES) + static_cast<Int>(scene);
    return haggling_line(client, number, Dict{{"报价金额", amount}, {"最后金额", amount}});
}

// The agreement is the last of a temper's lines and the same for both directions.
std::string agreed(const Value& client) { return haggling_line(client, LINES_A_TEMPER, Dict()); }

}  // namespace DialogueCopy
