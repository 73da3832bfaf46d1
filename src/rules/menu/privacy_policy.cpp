/*
 * Reads the privacy policy from one table into two lists of paragraphs, one for each kind of
 * build, with the publisher's values filled in.
 */
#include "rules/menu/privacy_policy.h"

#include "base/content.h"

namespace PrivacyPolicy {

static std::vector<PolicyParagraph> read(const std::string& build) {
    std::vector<PolicyParagraph> paragraphs;
    for (const Content::Row& row : Content::Table("privacy_policy.tsv")) {
        // Rows of both builds may be mixed in the table; those that match keep their order. Only
        // their texts are filled in.
        if (row.one_of("build", {"channel", "plain"}) == build)
            paragraphs.push_back({row.whole("size"), Publisher::fill(row.text("text"))});
    }
    return paragraphs;
}
static const Content::Once<std::vector<PolicyParagraph>> OF_CHANNEL([] { return read("channel"); });
static const Content::Once<std::vector<PolicyParagraph>> PLAIN([] { return read("plain"); });

const std::vector<PolicyParagraph>& of_channel() { return *OF_CHANNEL; }
const std::vector<PolicyParagraph>& plain() { return *PLAIN; }

}  // namespace PrivacyPolicy
