#include "rules/fishing/estuary_balance.h"

#include "base/content.h"

namespace EstuaryBalance {

static constexpr const char* FILE_NAME = "estuary_balance.json";

static const Content::Once<Settings> SETTINGS([] { return read_settings(Content::json(FILE_NAME)); });

const Settings& config() { return *SETTINGS; }

static Tiers read_tiers(const std::string& where, const Value& numbers) {
    Tiers read{};
    for (std::size_t tier = 0; tier < read.size(); ++tier) {
        read[tier] = numbers[tier].number();
        if (numbers.size() != std::ssize(read) || !(read[tier] > 0))
            throw ContentFault(FILE_NAME, where, "it takes three numbers above 0");
    }
    return read;
}

static Tiers read_chances(const std::string& where, const Value& numbers) {
    Tiers read = read_tiers(where, numbers);
    if (read[0] + read[1] + read[2] > 1.000001)
        throw ContentFault(FILE_NAME, where, "the chances are more than 1 together");
    return read;
}

Settings read_settings(const Value& file) {
    Settings read;
    for (std::string_view id : PLACES) {
        const std::string place(id);
        const Value& point = file["points"][place];
        read.points[place] = {read_chances(place + ", tiers", point["tiers"]),
                              read_chances(place + ", chum_tiers", point["chum_tiers"])};
    }
    read.tier_exponents = read_tiers("tier_exponents", file["tier_exponents"]);
    return read;
}

}  // namespace EstuaryBalance
