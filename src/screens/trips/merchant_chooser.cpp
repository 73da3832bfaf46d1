/*
 * Asks how many packs of one kind the player wants, on a copy of the plan, so that the caller's
 * plan is untouched if he goes back. Each change of the number runs _show(), which adds or takes
 * back packs until the copy holds that many, bills its whole cart and sets text, refusal and
 * accept button to match.
 */
#include "screens/trips/merchant_chooser.h"

#include "base/text.h"
#include "engine/number_field.h"
#include "rules/day/day_cycle.h"
#include "rules/guide/item_effects.h"
#include "rules/guide/item_introductions.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchants.h"

static constexpr Size ALL{64, 48};

// Packs of this kind that were planned earlier stay as they are, and the number counts only
// further ones: with 10 in stock and 3 planned, _before is 3 and _available is 7. _before is
// declared ahead of _available, which is computed from it. The cycle is kept by reference and has
// to outlive the dialog.
MerchantChooser::MerchantChooser(const DayCycle& cycle, const std::string& merchant, const MerchantPlan& plan,
                                 const std::string& kind)
    : ExplorationConfirmation("MerchantChooser"),
      _cycle(cycle),
      _merchant(merchant),
      _kind(kind),
      _before(plan.cart()[kind].whole()),
      _available(MapMerchants::stock(cycle.state, merchant)[kind].whole() - _before),
      _plan(plan) {
    title = "选购 · " + ItemCatalog::name_of(kind);
    ok_button_text = "放入下方";
    cancel_button_text = "返回";
    warns = false;
    advise();
    auto& row = content().add<Row>(8.f);
    _count = &row.add<NumberField>(1, _available, "ChosenPacks");
    _count->set_unit(MapMerchants::pack_size(kind) > 1 ? "包" : "件");
    _count->fill_row();
    on(_count->changed, [this](Int) { _show(); });
    auto& all = add_button(row, Wood::at_hand, ALL, "全部", "AllPacks");
    on(all.pressed, [this] {
        _count->set_value(_available);
        _show();
    });
    _refusal = &add_text(content(), 15, "", "ChooserNotice");
    _refusal->set_least_size({0, 22});  // nothing moves when there is something to say
    _show();
}

// The packs of this kind that were added here stand last in the plan.
std::string MerchantChooser::_lay(Int count) {
    // Brings the copy to the wanted number by the difference alone. If 2 were planned before and
    // the cart has 5, laid is 3; going down to 1 with 6 packs in the layout takes back places 4
    // and 5. An equal number changes nothing and gives no refusal.
    const Int laid = _plan.cart()[_kind].whole() - _before, all = _plan.layout().size();
    if (count > laid) return _plan.lay_somewhere(_kind, count - laid);
    std::vector<Int> too_many;
    for (Int pack = all - (laid - count); pack < all; ++pack) too_many.push_back(pack);
    return too_many.empty() ? "" : _plan.take_back(too_many);
}

void MerchantChooser::_show() {
    // The packs are laid first, because the bill is made out for the cart that results. If they
    // don't fit, that reason is kept and the bill isn't asked.
    std::string refusal = _lay(_count->value());
    if (refusal.empty()) refusal = MapMerchants::bill(_cycle, _merchant, _plan.cart()).error;
    dialog_text = _text();
    message().set_text(dialog_text);
    _refusal->set_text(refusal);
    accept_button().set_enabled(refusal.empty(), refusal);
}

std::string MerchantChooser::_text() const {
    // The price is for a pack, not for a round: 2 packs of 30 at 50 read as 60 rounds for 100.
    const Int count = _count->value(), pack = MapMerchants::pack_size(_kind),
              price = MapMerchants::price(_kind);
    const std::string sum =
        pack > 1 ? format_text("每包%d发 · %d现金\n库存%d发 · 本次%d发\n合计%d现金", pack, price,
                               _available * pack, count * pack, count * price)
                 : format_text("每件%d现金 · 可选%d件\n合计%d现金", price, _available, count * price);
    // No such item exists in the game yet, so a single one is made up with the properties it would
    // have if sold today, for the summary to describe.
    const Dict one{
        {"kind", _kind}, {"quantity", 1}, {"state", MapMerchants::properties(_kind, _cycle.state.day)}};
    return sum + "\n\n" + ItemIntroductions::of(_kind) + "\n\n" + ItemEffects::summary(one, &_cycle.state);
}
