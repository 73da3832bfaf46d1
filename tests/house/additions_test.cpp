// What is easily forgotten when something is added, and nothing else would notice.
#include <gtest/gtest.h>
#include <regex>

#include "rules/items/item_catalog.h"
#include "sources.h"

namespace {

// These tables say what a thing is, not where it comes from.
constexpr const char* DESCRIBING[] = {"items.tsv",        "introductions.tsv", "item_tags.tsv",
                                      "item_sounds.tsv",  "item_effects.tsv",  "item_hints.tsv",
                                      "item_sources.tsv", "new_things.tsv"};

// Gathers names from the content tables and the rules' code first, then looks up each defined kind
// among them. The describing tables are left out, since a kind would otherwise count as obtainable
// merely by being described.
TEST(House, has_a_way_to_come_by_every_thing) {
    std::set<std::string> named;
    read_folder("content", [&](const std::string& file, const std::string& text) {
        if (std::ranges::find(DESCRIBING, file) == std::end(DESCRIBING)) named.merge(words_of(text));
    });
    read_folder("src/rules", [&](const std::string&, const std::string& code) {
        // The whole quoted text is one name here, while tables are split into words. A kind inside
        // a longer quoted sentence doesn't count.
        for (const Quote& quote : quotes_in(code)) named.insert(quote.text);
    });
    for (const ItemDefinition& thing : ItemCatalog::definitions()) {
        const bool is_found = thing.min_threat > 0, is_tackle = thing.kind.starts_with("fishing_");
        EXPECT_TRUE(named.contains(thing.kind) || is_found || is_tackle || thing.draft)
            << "Nobody brings, sells or makes \"" << thing.kind
            << "\". Name it in content/everyday_goods.tsv, "
            << "content/phone_goods.tsv or content/recipes.tsv.";
    }
}

// Their subjects judge them, or can read whatever stands there.
const std::set<std::string> JUDGED_ELSEWHERE{"tutorial"};

TEST(House, judges_all_that_the_shop_remembers) {
    std::set<std::string> judged = JUDGED_ELSEWHERE;
    std::map<std::string, std::string> remembered;  // and where
    // Finds assignments and takes the first key after the shop: `shop["weekly"]["paid"] = ` gives
    // "weekly". A comparison with `==` doesn't match. The raw string needs its delimiter `re`, as
    // the pattern itself contains `)"`.
    const std::regex written(R"re((?:edit\("shop"\)|\bshop)\["(\w+)"\](?:\[.*\])? = )re");
    read_folder("src/rules", [&](const std::string& file, const std::string& code) {
        // Any text quoted in a checks file counts as judged. Files come one by one, so the
        // comparison waits until all have been read.
        if (file.ends_with("_checks.cpp"))
            for (const Quote& quote : quotes_in(code)) judged.insert(quote.text);
        // emplace keeps the first file that writes a key, and the failure names that one.
        for (std::sregex_iterator found(code.begin(), code.end(), written), end; found != end; ++found)
            remembered.emplace((*found)[1], file);
    });
    // If the pattern stopped matching, the loop below would have nothing to judge and would pass.
    EXPECT_GT(remembered.size(), 10u);
    for (const auto& [key, file] : remembered)
        EXPECT_TRUE(judged.contains(key))
            << "src/rules/" << file << " writes \"" << key
            << "\" into the shop's record. Say in src/rules/day/shop_checks.cpp "
            << "what a sound one looks like.";
}

}  // namespace
