// CustomerSocial::offer_price: the player names a total for the whole basket, and the customer answers.
#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"

namespace CustomerSocial {

using DialogueCopy::Scene;

// In percent: how far he gives way, and how often an insult drives him out.
struct Patience {
    Int when_buying, when_selling, walks_out;
};
// With the first row and a total of 100, he pays up to 112, sells from 70, and 20 insults in 100
// drive him out, before anything that limit adds.
static constexpr Patience PATIENCE[] = {{12, 30, 20}, {7, 20, 35}, {5, 15, 45}, {8, 25, 60}};  // by temper
// A temper without a row would make patience_of read past the end.
static_assert(std::size(PATIENCE) == std::size(TEMPER_NAMES));

static const Patience& patience_of(const Value& customer) { return PATIENCE[temper_of(customer)]; }

// One offer for one order. The shop's mode: the customer sells when the shop buys.
struct Offer {
    Trading& trading;
    Edit customer;
    const TradeQuote quote;
    const Int amount;

    bool shop_buys() const { return trading.mode == "buy"; }
    double base() const { return static_cast<double>(quote.total); }
};

static std::string refusal(const Offer& offer) {
    const Trading& trading = offer.trading;
    const TradeQuote& quote = offer.quote;
    // Lacking money for the listed total is no obstacle yet, since the offer may be lower. The
    // named amount is held against cash or budget further down.
    if (!quote.error.empty() && !quote.lacks_only_money()) return quote.error;
    if (quote.total < 1) return "白送的东西，不用讲价。";
    if (offer.amount < 1) return "报价至少为 1。";
    if (offer.shop_buys() && offer.amount > trading.state.cash) return "现金不足以支付这个报价。";
    if (!offer.shop_buys() && offer.amount > offer.customer["budget"].whole()) return "报价超过顾客预算。";
    const Value& social = offer.customer["social"];
    if (social["departed"].flag()) return "客人已经不愿继续交易了。";
    // A total that he has accepted for these very goods isn't haggled over again; with a different
    // basket the talk is open once more.
    if (social["accepted_total"].whole() > 0 && matches(offer.customer, trading.mode, quote.lines))
        return DialogueCopy::line("S071", offer.customer);
    return "";
}

// It stands above the invoice, where nobody has to hear him out.
static void answer(Edit customer, const List& speech) {
    // Takes the last element, so the speech must hold at least one line.
    customer["social"]["last_line"] = speech[speech.size() - 1];
    customer["social"]["speech"] = speech;
    customer["social"]["speech_index"] = speech.size();
}

static std::string take_counter(const Offer& offer) {
    Edit social = offer.customer["social"];
    // He stands by his counter-offer only to the exact amount and for the same goods. This runs
    // before offer_price counts a round, so accepting uses none up.
    if (social["counter"] != offer.amount || !matches(offer.customer, offer.trading.mode, offer.quote.lines))
        return "反报价已失效，请重新查看货单。";
    social["accepted_total"] = offer.amount;
    offer.trading.price_tier = "normal";
    answer(offer.customer, {DialogueCopy::agreed(offer.customer)});
    return "";
}

// For a total of 100, the shop insults him by paying less than 60, or by asking more than 150, or
// 200 on a special request. The bounds themselves are still ordinary offers.
static bool is_extreme(const Offer& offer) {
    const double amount = static_cast<double>(offer.amount);
    if (offer.shop_buys()) return amount < offer.base() * 0.6;
    return amount > offer.base() * (offer.quote.special_request ? 2.0 : 1.5);
}

// The least that he takes, or the most that he pays.
static Int limit(const Offer& offer) {
    // The allowances add up as percentage points. A buyer of the first temper with a merchant's
    // shop and high affinity gives way by 12 + 3 + 2 = 17 percent.
    const Trading& trading = offer.trading;
    const Patience& patience = patience_of(offer.customer);
    Int percent = offer.shop_buys() ? patience.when_selling : patience.when_buying;
    if (OpeningProfiles::identity(trading.state) == "merchant") percent += 3;
    if (trading.relationships.score(trading.contact_id()) >= Relationships::HIGH_AFFINITY) percent += 2;
    if (offer.quote.special_request && !offer.shop_buys()) percent += 15;
    // A talent wins more of them over, and always the same ones: it was drawn when they were made.
    const double won_over = Proficiency::effect(trading.state, "bargain");
    if (static_cast<double>(offer.customer["bargain"]["roll"].whole()) < won_over) percent += 10;
    // The cap of 40 meets the 0.6 in is_extreme; the two must change together. Otherwise 30 + 3 +
    // 2 + 10 = 45 would give a limit of 55 for a total of 100, which counts as an insult when
    // offered.
    if (offer.shop_buys()) percent = std::min<Int>(percent, 40);  // what is below insults him

    const double share = static_cast<double>(percent) / 100;
    // Rounded in his favour: 30 percent off 99 is 69.3, so he takes no less than 70.
    if (offer.shop_buys()) return std::max<Int>(1, ceiled(offer.base() * (1 - share)));
    // The fixed part of the total isn't open to haggling. With 40 of 100 fixed and 12 percent, he
    // pays 40 + floor(67.2) = 107, or his whole budget if that is less.
    const Int fixed = offer.quote.fixed;
    return std::min(offer.customer["budget"].whole(),
                    fixed + floored((offer.base() - static_cast<double>(fixed)) * (1 + share)));
}

static void insult(const Offer& offer) {
    Trading& trading = offer.trading;
    Edit social = offer.customer["social"];
    const std::string contact = trading.contact_id();
    // One insult puts the count where haggle sees the last round, however early it comes.
    social["rounds"] = MOST_ROUNDS;
    // These losses come whether he stays or leaves.
    trading.relationships.change_score(contact, -3);
    trading.relationships.change_reputation(-1);
    trading.relationships.change_standing(social["faction"], -1);

    // The same customer on the same day always decides alike, so repeating the insult can't bring
    // a different outcome.
    const std::string seed = format_text("%s:%d:%s", trading.customer_id(), trading.state.day, contact);
    // A customer with the opening guide takes offence but never walks out.
    const bool leaves =
        text_hash(seed) % 100 < patience_of(offer.customer).walks_out && !social["opening_guide"].flag();
    social["departed"] = leaves;
    answer(offer.customer, {DialogueCopy::negotiate(offer.customer, trading.mode,
                                                    leaves ? Scene::leaving : Scene::offended)});
    if (!leaves) return;
    // answer has marked the speech as heard to the end; his parting words start from the beginning
    // instead. Hence this must follow it.
    social["speech_index"] = 0;
    // Only his leaving empties the basket; if he is merely offended, it stays as it is.
    trading.basket = Dict();
}

static void haggle(const Offer& offer) {
    Edit social = offer.customer["social"];
    const auto says = [&](Scene scene, Int amount = 0) {
        return DialogueCopy::negotiate(offer.customer, offer.trading.mode, scene, amount);
    };
    const Int most_or_least = limit(offer);
    // What is left between the offer and his limit, positive in the player's favour in both modes;
    // 0 is still accepted.
    const Int room = offer.shop_buys() ? offer.amount - most_or_least : most_or_least - offer.amount;
    if (room >= 0) {
        // Within 2 percent of the total, and at least 1, he agrees grudgingly. At a total of 100
        // and a limit of 112, an offer of 110 makes him reluctant, one of 105 glad.
        const bool is_close = room <= std::max<Int>(1, rounded(offer.base() * 0.02));
        social["accepted_total"] = offer.amount;
        answer(offer.customer, {says(is_close ? Scene::reluctant : Scene::glad)});
        return;
    }
    // He names his true limit at once, so the counter-offer is already the best that this round
    // can bring.
    social["counter"] = most_or_least;
    if (social["rounds"] == MOST_ROUNDS)
        answer(offer.customer, {says(Scene::last_counter, most_or_least)});
    else
        answer(offer.customer, {says(Scene::complaint), says(Scene::counter, most_or_least)});
}

std::string offer_price(Trading& trading, Int amount, bool accept_counter) {
    if (trading.customer()["request"]["item_uid"].whole() > 0) return "先把客人的装备修好交还，再谈别的吧。";
    if (trading.customer().empty() || trading.basket.empty()) return "请先选好货物。";
    Edit customer = trading.edit_customer();
    // Must come before anything that reads his social entry, as refusal and the rounds do.
    ensure(customer, trading.state.day, trading.customer_index);

    // Measured against the "normal" tier whatever tier is set, so that an earlier choice of tier
    // doesn't shift his limit.
    const Offer offer{trading, customer, trading.quote("normal", true), amount};
    if (std::string error = refusal(offer); !error.empty()) return error;
    if (accept_counter) return take_counter(offer);
    if (rounds_left(customer) <= 0) return "客人已经没耐心再谈了。";
    // Checked before the round is counted, so a wild offer during the lesson costs neither
    // patience nor reputation.
    if (is_extreme(offer) && TutorialProgress::teaching(trading.state) && customer["tutorial_visit"].flag())
        return "先按标价完成这笔买卖，之后再练习讲价。";

    // From here on the offer counts. Everything that returned above has left his earlier answer
    // and his rounds alone.
    invalidate(customer);
    customer["social"]["rounds"] += 1;  // his words depend on it
    customer["social"]["mode"] = trading.mode;
    // Mode and lines are kept with the answer, to tie it to this basket.
    customer["social"]["lines"] = offer.quote.lines;
    trading.price_tier = "normal";
    if (is_extreme(offer))
        insult(offer);
    else
        haggle(offer);
    return "";
}

// His counter-offer if it beats the present quote for the shop, otherwise 0. When selling at a
// quote of 100, a counter of 112 is returned and one of 95 isn't; when buying it is the other way
// round.
Int better_offer(const Trading& trading) {
    const Value& customer = trading.customer();
    const Int named = customer["social"]["counter"].whole();
    const TradeQuote quote = trading.quote();
    if (named == 0 || !matches(customer, trading.mode, quote.lines)) return 0;
    return (trading.mode == "sell" ? named > quote.total : named < quote.total) ? named : 0;
}

}  // namespace CustomerSocial
