#include "screens/plain/plain_panel.h"

#include <algorithm>

#include "base/text.h"
#include "screens/plain/plain_shop.h"

static constexpr Size GAP{8, 8};

PlainPanelView::PlainPanelView(PlainShop& shop, std::string name)
    : Column(8.f, std::move(name)),
      _shop(shop),
      _text(&add<Label>("", this->name + "Text")),
      _buttons(&add<Flow>(GAP)) {
    _text->wrap();
}

// "Fill_12_feeder"
static std::string with_choice(std::string name, const Value& choice) {
    if (choice.is_nothing()) return name;
    if (!choice.is_dict()) return name + "_" + to_text(choice);
    for (const auto& [key, part] : choice.dict()) name += "_" + to_text(part);
    return name;
}

std::vector<PlainPanelView::Offer> PlainPanelView::_find_offers(const PlainPanel& panel,
                                                                const Value& thing) const {
    std::vector<Offer> offers;
    for (const PlainRow& row : panel.rows) {
        const List choices = row.choices ? row.choices(_shop, thing) : List{Value()};
        for (const Value& choice : choices.list()) {
            const Asked it{thing, choice};
            if (std::string caption = row.caption(_shop, it); !caption.empty())
                offers.push_back({with_choice(row.name, choice), std::move(caption), &row, it});
        }
    }
    return offers;
}

void PlainPanelView::_build(const std::vector<Offer>& offers) {
    _buttons->free_children();
    for (std::size_t at = 0; at < offers.size(); ++at) {
        auto& button = _buttons->add<Button>("", offers[at].name);
        _buttons->on(button.pressed, [this, at] {
            const Offer offer = _offers[at];  // the press may bring others
            offer.row->press(_shop, offer.it);
        });
    }
}

void PlainPanelView::show(const PlainPanel* panel, const Value& thing) {
    set_visible(panel != nullptr);
    if (!panel) return;
    const std::string text = panel->text ? panel->text(_shop, thing) : "";
    _text->set_text(text);
    _text->set_visible(!text.empty());

    std::vector<Offer> offers = _find_offers(*panel, thing);
    if (!std::ranges::equal(offers, _offers, {}, &Offer::name, &Offer::name)) _build(offers);
    _offers = std::move(offers);
    _buttons->set_visible(!_offers.empty());
    for (std::size_t at = 0; at < _offers.size(); ++at) {
        const Offer& offer = _offers[at];
        auto& button = static_cast<Button&>(*_buttons->children()[at]);
        const std::string obstacle = offer.row->obstacle ? offer.row->obstacle(_shop, offer.it) : "";
        button.set_caption(offer.caption);
        button.set_enabled(obstacle.empty(), obstacle);
    }
}
