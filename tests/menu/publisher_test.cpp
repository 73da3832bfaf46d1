// What the player reads about the game and its makers.
#include <gtest/gtest.h>

#include "rules/menu/player_feedback_credits.h"
#include "rules/menu/privacy_policy.h"

TEST(Publisher, fills_texts_with_what_he_knows) {
    // Each placeholder becomes a part of its own and the text between stays separate, so text,
    // site, text, group makes four parts. The site comes back as a link, the group as plain text
    // of nine bytes.
    const auto parts = Publisher::fill("网址：{privacy_site}，群号：{group}");
    ASSERT_EQ(parts.size(), 4u);
    EXPECT_TRUE(parts[1].is_link);
    EXPECT_EQ(parts[1].text, Publisher::value("privacy_site"));
    EXPECT_EQ(parts[3].text.size(), 9u);
    EXPECT_FALSE(parts[3].is_link);
}

TEST(Publisher, thanks_all_who_helped) {
    const std::vector<Contributor> players = PlayerFeedbackCredits::sorted_contributors();
    EXPECT_EQ(players.size(), 12u);
    EXPECT_TRUE(std::ranges::is_sorted(players, {}, &Contributor::sort_key));
    const auto& lines = PlayerFeedbackCredits::lines();
    // All names share one line of the credits, separated by line breaks in the order of sort_key,
    // so the first two sorted players must open it.
    const auto names = std::ranges::find(lines, "FeedbackCreditsNames", &CreditsLine::name);
    ASSERT_NE(names, lines.end());
    EXPECT_TRUE(names->text.starts_with(players[0].name + "\n" + players[1].name));
}

TEST(PrivacyPolicy, has_links_only_where_the_channel_needs_them) {
    // Gathers link texts in reading order, so the comparison below pins the order of the three
    // links as well as their number.
    const auto links = [](const std::vector<PolicyParagraph>& policy) {
        std::vector<std::string> found;
        for (const PolicyParagraph& paragraph : policy) {
            for (const TextPart& part : paragraph.parts) {
                if (part.is_link) found.push_back(part.text);
            }
        }
        return found;
    };
    EXPECT_EQ(links(PrivacyPolicy::plain()).size(), 0u);
    EXPECT_EQ(links(PrivacyPolicy::of_channel()),
              (std::vector{Publisher::value("sdk_policy"), Publisher::value("developer_site"),
                           Publisher::value("privacy_site")}));
}
