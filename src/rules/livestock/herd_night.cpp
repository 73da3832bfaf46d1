// What a night does to the herds. Births, growth and deaths change the tables that it walks, so it keeps
// uids: those of everybody at dusk. Whoever lived in a cage then is settled there, even if he has to move
// out; those born tonight only sleep.
#include <algorithm>
#include <unordered_set>

#include "base/outside.h"
#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/proficiency.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/animal_products.h"
#include "rules/livestock/animal_traits.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/dialogue_copy.h"

namespace {

constexpr Int XP_GROWN = 10, XP_BORN = 8, XP_EGG = 3;
constexpr Int LEAST_TO_BREED = 60;  // of health and of satiety

// All herds share one night.
struct Night {
    Husbandry& herd;
    const Int day;
    // Members are set up in the order of their declaration, and the two skill effects below read
    // the state, so this has to stay above them.
    GameState& state = herd.state;
    Random chance = Outside::chance();
    const double skilled_gain = Proficiency::effect(state, "gain");
    const Int skilled_care = to_whole(Proficiency::effect(state, "health"));

    Int experience = 0;
    MorningNews news;
    // Whoever is in here has already aged tonight inside a cage. settle_day ages only the others,
    // so nobody grows older twice.
    std::unordered_set<Int> settled;

    bool happens(double share) { return chance.real() < share; }
    Edit body(Int uid) { return state.edit_item(uid)["state"]; }

    void grow_older(Int uid) {
        Lines aging;
        AnimalLifecycle::tick(state.edit_item(uid), aging);
        // The lines can be told only after the tick, because that decides whether they are news of
        // a death.
        news.tell(AnimalLifecycle::is_dead(state.item(uid)) ? MorningNews::lost : MorningNews::heard, aging);
    }
};

bool is_male(const Value& animal) { return animal["state"]["sex"] == "male"; }

// One cage or coop.
class HerdNight {
public:
    HerdNight(Night& night, const Value& home)
        : _night(night),
          _herd(night.herd),
          _state(night.state),
          _home(home["uid"].whole()),
          _inside(home["inner"]),
          _is_coop(home["kind"] == "coop") {
        for (const Value& animal : _herd.rats(_inside)) _residents.push_back(animal["uid"].whole());
    }

    // The order matters. Eating decides whether the herd is fed, which all later steps ask. Living
    // on brings births and fills the list of the resting, so room is judged with tonight's litters
    // counted, and mating comes after that.
    void pass() {
        _eat();
        for (const Int uid : _residents) _live_on(uid);
        if (_fed && _has_room_for_young()) _mate();
        if (_fed && _state.individual_items) _gather_products();
        _sum_up();
    }

private:
    // A short store is eaten up, and the herd goes hungry all the same.
    void _eat() {
        const Int kcal = _herd.feed_kcal_requirement(_home, true);
        // Has to be read before the meal, which lowers this very store. With 300 kcal needed, a
        // store of 250 means that tonight's food wasn't feed alone.
        _only_feed = _state.item(_home)["state"]["feed_only_kcal"].whole() >= kcal;
        if (_state.individual_items) {
            _needed = kcal;
            _eaten = LivingResources::consume_feed(_state, _home, kcal);
            Edit store = _night.body(_home);
            if (store.has("feed_only_kcal"))
                store["feed_only_kcal"] = std::max<Int>(0, store["feed_only_kcal"].whole() - _eaten);
        } else {
            _needed = Husbandry::portions(kcal);
            _eaten = std::min(_needed, _herd.stored_feed(_home));
            _eat_portions(_eaten);
        }
        // A herd that needs nothing counts as fed.
        _fed = _eaten >= _needed;
    }

    // Takes from one stack after the other: 5 portions from stacks of 3 and 4 take 3, then 2.
    // Stacks that come later give nothing.
    void _eat_portions(Int portions) {
        for (const Value& food : _state.contents(_inside)) {
            if (!is_one_of(food["kind"], {"feed", "grain"}) || !FoodQuality::usable(food)) continue;
            const Int units = std::min(portions, food["quantity"].whole());
            if (units > 0) _state.use_up(food["uid"].whole(), units);
            portions -= units;
        }
    }

    void _live_on(Int uid) {
        // One that was dead at dusk leaves before it is marked as settled, so it is still among
        // those that settle_day ages at the end.
        if (AnimalLifecycle::is_dead(_state.item(uid))) return;
        // Taken before the tick, because the daily gain goes by the age at which the animal began
        // the night.
        const Int age = AnimalLifecycle::age(_state.item(uid));
        _night.settled.insert(uid);
        _night.grow_older(uid);
        // Old age may have ended it in the tick just now; then it must neither eat, heal nor give
        // birth.
        if (AnimalLifecycle::is_dead(_state.item(uid))) return;

        Edit body = _night.body(uid);
        // An animal whose rest runs out tonight is remembered all the same. Its cooldown falls
        // from 1 to 0, which would satisfy _can_breed, but _mate still passes over the females in
        // this list, so they wait one more night.
        if (const Int rest = body["cooldown"].whole(); rest > 0) {
            _resting.push_back(uid);
            body["cooldown"] = rest - 1;
        }
        if (_fed)
            _thrive(uid, age);
        else
            _starve(uid);

        if (body["health"].whole() == 0) {
            // Death also ends a pregnancy. In a hungry herd the pregnancy of a survivor simply
            // stands still, since only the fed reach _carry.
            body["dead"] = true;
            body["pregnant"] = false;
            _tell(MorningNews::lost,
                  _is_coop ? "鸡笼里一只鸡因健康恶化死亡。" : "鼠笼里一只鼠因健康恶化死亡。");
        } else if (_fed && body["pregnant"].flag()) {
            _carry(uid);
        }
    }

    void _thrive(Int uid, Int age_before) {
        Edit body = _night.body(uid);
        body["satiety"] = 100;
        body["hungry_days"] = 0;
        // Late ones only start to grow on their second good night.
        const bool is_late = AnimalTraits::has(_state.item(uid), "late");
        if (!is_late || body["late_fed"].whole() > 0) _grow(uid);
        // Raised only after the check above. On the first fed night the check must see 0; raising
        // it earlier would let growth begin a night too soon.
        if (is_late) body["late_fed"] += 1;

        // Looked up after _grow, so weight and traits are those of the animal as it is now.
        const Value& animal = _state.item(uid);
        const double heaviest = _is_coop ? 3000 : 800;
        // The trait scales the limit: a rat with a multiplier of 1.25 may reach 1000 g instead of
        // 800.
        const Int cap = rounded(heaviest * AnimalTraits::multiplier(animal, &AnimalTrait::cap));
        const Int gain = _herd.daily_gain(animal, _residents, _only_feed, age_before);
        const Int grams =
            Proficiency::cost(body, "talent_gain", static_cast<double>(gain) * _night.skilled_gain, true);
        body["weight_g"] = std::min(cap, Livestock::weight(animal) + grams);
        // A gentle animal with a skill bonus of 1 heals 4 + 2 + 1 = 7 points, and from 97 it stops
        // at 100.
        const Int healed = 4 + (AnimalTraits::has(animal, "gentle") ? 2 : 0) + _night.skilled_care;
        body["health"] = std::min<Int>(100, body["health"].whole() + healed);
    }

    void _grow(Int uid) {
        // Has to be noted before the animal advances, for only the step from young to mature earns
        // experience.
        const bool was_young = !Husbandry::mature(_state.item(uid));
        if (!_state.advance_animal_growth(uid))
            return _tell(MorningNews::failed, "笼子和店铺都放不下，幼鼠暂缓长大。");
        const Value& animal = _state.item(uid);
        // Growing up can succeed and still move the animal out of the cage, so its place is
        // compared afterwards.
        if (animal["inventory"] != _inside)
            _tell(MorningNews::failed, "笼子放不下，长大的动物已安置到店铺。");
        // The paid mark makes sure that one animal earns this only once.
        if (!was_young || !Husbandry::mature(animal) || animal["state"]["adult_xp_paid"].flag()) return;
        _night.body(uid)["adult_xp_paid"] = true;
        _night.experience += XP_GROWN;
    }

    void _starve(Int uid) {
        const Value animal = _state.item(uid);
        Edit body = _night.body(uid);
        body["satiety"] = std::max<Int>(0, body["satiety"].whole() - 40);
        body["hungry_days"] += 1;
        const Int spared = AnimalTraits::has(animal, "hardy") ? 2 : 1;
        // The first hungry night costs only satiety, and a hardy animal is spared the second as
        // well. From then on each night takes 15 points, scaled by traits: with no scaling, full
        // health of 100 is gone after 7 such nights. One good meal sets the count back to 0.
        if (body["hungry_days"].whole() <= spared) return;
        const Int damage = rounded(15 * AnimalTraits::multiplier(animal, &AnimalTrait::damage));
        body["health"] = std::max<Int>(0, body["health"].whole() - damage);
    }

    // Young

    void _carry(Int uid) {
        Edit body = _night.body(uid);
        body["pregnancy"] += 1;
        const Value mother = _state.item(uid);
        // Mating comes after this step, so the night of conception doesn't count. With 3 days of
        // pregnancy, birth comes on the third fed night after it.
        if (body["pregnancy"].whole() < _herd.pregnancy_days(mother)) return;
        body["pregnant"] = false;
        body["pregnancy"] = 0;
        // The new rest begins after tonight's countdown, so it isn't shortened at once. A rest of
        // 1 falls to 0 on the next night, and the female may conceive on the one after.
        body["cooldown"] = RatTraits::has(mother, "quick_recovery")  ? 1
                           : RatTraits::has(mother, "slow_recovery") ? 3
                                                                     : 2;
        const Int litter = Husbandry::litter(mother);
        for (Int pup = 0; pup < litter; ++pup) _bear(mother, pup);
        _night.experience += litter * XP_BORN;
        _tell(MorningNews::gained, format_text("一只母鼠生下了 %d 只幼鼠。", litter));
    }

    // What a litter is like was settled when it was begotten: it is the same after any reload.
    void _bear(const Value& mother, Int index) {
        const Value& carried = mother["state"];
        // A pregnancy that carries no seed of its own falls back on the mother and tonight's date.
        const Int seed = carried.get("breeding_seed", mother["uid"].whole() * 1009 + _night.day * 37);
        // Each pup gets its own random sequence from its index, so what one sibling draws doesn't
        // shift the traits of the next.
        Random random(sum(product(seed, 31), index));
        // Sexes alternate, beginning with a female: a litter of 1 is a female, and a litter of 3
        // has two females and a male.
        const char* sex = index % 2 == 0 ? "female" : "male";
        const List traits = RatTraits::inherit(carried["father_traits"], RatTraits::ids(mother), random, sex);
        const Dict pup{{"sex", sex},
                       {"traits", traits},
                       {"mother_uid", mother["uid"]},
                       {"father_uid", carried["father_uid"].whole()}};
        const Int uid = _lay_down(pup);
        _has_crowded_young |= _state.item(uid)["inventory"] == "shop";
        _tell(MorningNews::routine, format_text("幼鼠继承词条：%s。", RatTraits::names(_state.item(uid))));
    }

    // Tries the cage, then the shop's floor, and at last a nursery that belongs to this home. The
    // nursery is made on first need and can grow, so a birth isn't given up for lack of room.
    Int _lay_down(const Dict& pup) {
        for (const std::string& place : {_inside, std::string("shop")}) {
            const Cell cell = _state.first_space("rat", place, false, 0, pup);
            if (cell != GameState::NO_CELL) return _state.add_item("rat", place, cell, 1, pup);
        }
        const std::string nursery = Husbandry::nursery(_home);
        if (!_state.inventories.has(nursery))
            _state.inventories.set(nursery,
                                   Dict{{"size", Cell(4, 3)}, {"kind", "nursery"}, {"owner", _home}});
        // A full nursery gets one more row, such as 4×3 to 4×4, and the cell is then sought again
        // in the larger grid.
        if (_state.first_space("rat", nursery, false, 0, pup) == GameState::NO_CELL) {
            const Cell size = _state.inventories[nursery]["size"].cell();
            _state.inventories.edit(nursery)["size"] = Cell(size.x, size.y + 1);
        }
        return _state.add_item("rat", nursery, _state.first_space("rat", nursery, false, 0, pup), 1, pup);
    }

    // Asked once: several may conceive on one night, however many young that will be.
    bool _has_room_for_young() const {
        const Int limit = FacilityUpgrade::limit(_state.item(_home), "population");
        return std::ssize(_herd.rats(_inside)) < limit && _herd.waiting(_home).empty();
    }

    bool _can_breed(Int uid) const {
        const Value& animal = _state.item(uid);
        const Value& body = animal["state"];
        // The breeding mark counts only while animals aren't individual items; otherwise every
        // healthy adult rat may breed. Chickens are ruled out by their kind, so a coop has no
        // pregnancies.
        return animal["kind"] == "rat" && !AnimalLifecycle::is_dead(animal) &&
               !AnimalLifecycle::elderly(animal) && Husbandry::mature(animal) &&
               body["satiety"].whole() >= LEAST_TO_BREED && body["health"].whole() >= LEAST_TO_BREED &&
               !body["pregnant"].flag() && (body["breeding"].flag() || _state.individual_items) &&
               body["cooldown"].whole() == 0;
    }

    void _mate() {
        std::vector<Int> males, females;
        for (const Int uid : _residents) {
            if (!_can_breed(uid)) continue;
            if (is_male(_state.item(uid)))
                males.push_back(uid);
            else if (std::ranges::find(_resting, uid) == _resting.end())
                females.push_back(uid);
        }
        if (males.empty()) return;
        // The male is drawn anew for each female, so one may father several litters in a night.
        for (const Int female : females)
            _conceive(female, males[static_cast<std::size_t>(_night.chance.index(std::ssize(males)))]);
    }

    void _conceive(Int female, Int male) {
        const Value mother = _state.item(female), father = _state.item(male);
        // One infertile parent or two make no difference: a single even chance decides.
        const bool hard = RatTraits::has(mother, "infertile") || RatTraits::has(father, "infertile");
        if (hard && !_night.happens(0.5)) return;
        // The first trait that matches wins, so "few" outweighs "many". "extra" gives 3 young half
        // of the time, and 2 otherwise, like a mother with none of these traits.
        const Int litter = RatTraits::has(mother, "few")                            ? 1
                           : RatTraits::has(mother, "many")                         ? 3
                           : RatTraits::has(mother, "extra") && _night.happens(0.5) ? 3
                                                                                    : 2;
        Edit body = _night.body(female);
        body["pregnant"] = true;
        body["pregnancy"] = 0;
        body["father_traits"] = RatTraits::ids(father);
        body["father_uid"] = male;
        // Fixes the litter's traits now. On day 10, female 5 and male 3 give 1000030 + 5045 + 111
        // = 1005186.
        body["breeding_seed"] = _night.day * 100003 + female * 1009 + male * 37;
        body["litter_count"] = litter;
        _tell(MorningNews::gained, "一只成年母鼠开始孕育幼鼠。");
    }

    // What they leave

    void _gather_products() {
        Int manure = 0, eggs = 0;
        bool cock = false;
        for (const Int uid : _residents) {
            const Value& animal = _state.item(uid);
            if (AnimalLifecycle::is_dead(animal)) continue;
            // Each living animal leaves 1, and one with the trait leaves 2 on half of the nights.
            // The chance is drawn only for those that have it.
            manure += AnimalTraits::has(animal, "manure") && _night.happens(0.5) ? 2 : 1;
            if (!_is_coop) continue;
            eggs += ChickenTraits::egg_count(animal, _night.day);
            // A single grown cock in good health is enough to make all of tonight's eggs in this
            // coop fertilized.
            cock |= is_male(animal) && Husbandry::mature(animal) &&
                    animal["state"]["health"].whole() >= LEAST_TO_BREED;
        }
        const Int gathered =
            AnimalProducts::produce(_state, _home, "egg", eggs, cock ? Dict{{"fertilized", true}} : Dict());
        // Only eggs that found a place count. With 5 laid and room for 3, the experience is 9 and
        // the player is also told that the rest were left.
        _night.experience += gathered * XP_EGG;
        if (gathered > 0) _tell(MorningNews::gained, format_text("收集了 %d 枚鸡蛋。", gathered));
        if (gathered < eggs) _tell(MorningNews::failed, "鸡蛋区已满，暂停收集剩余鸡蛋。");
        if (AnimalProducts::produce(_state, _home, "manure", manure) < manure)
            _tell(MorningNews::gained, "粪便区已满，请取出用于施肥。");
    }

    void _tell(MorningNews::About about, std::string line) { _night.news.tell(about, std::move(line)); }

    void _sum_up() {
        // Told once for the home, however many pups ended up on the shop's floor.
        if (_has_crowded_young)
            _tell(MorningNews::failed, "笼子住不下，幼鼠先放在店里了，得给它们另找个笼子。");
        const char* home = _is_coop ? "鸡笼" : "鼠笼";
        const std::string line = _state.individual_items
                                     ? format_text("%s消耗 %d / %d kcal。%s", home, _eaten, _needed,
                                                   _fed ? "" : DialogueCopy::line("S318"))
                                     : format_text("鼠笼消耗 %d / %d 份饲料。%s", _eaten, _needed,
                                                   _fed ? "" : "饲料不足，成长和孕期暂停。");
        _tell(_fed ? MorningNews::routine : MorningNews::failed, line);
    }

    Night& _night;
    Husbandry& _herd;
    GameState& _state;
    const Int _home;
    const std::string _inside;
    const bool _is_coop;
    std::vector<Int> _residents, _resting;  // at dusk, and those of them who still rested from a litter
    Int _needed = 0, _eaten = 0;            // kcal, or portions while feed lies in stacks
    bool _fed = false, _only_feed = false, _has_crowded_young = false;
};

}  // namespace

// A non-empty first field is a refusal. Both checks come before any change, and the day is marked
// as settled only at the end, so a refused night can be tried again once the cause is gone.
Settlement Husbandry::settle_day(Int day) {
    if (day <= last_settled_day) return {"这一天的养殖已经结算。"};
    if (crowded_home() != 0) return {"请先安置或转交待安置幼鼠，再结束一天。"};

    std::vector<Int> everybody;
    for (const auto& [uid, item] : state.items().dict()) {
        if (Livestock::is_animal(item["kind"])) everybody.push_back(uid.whole());
    }
    Night night{*this, day};
    for (const Value& home : cages()) HerdNight(night, home).pass();
    for (const Int uid : everybody) {
        // Animals outside the cages only age here: they are neither fed nor starved, and they
        // don't breed.
        if (!night.settled.contains(uid)) night.grow_older(uid);
    }
    // Awarded once for all homes. The skill effects were read when the night began, so what is
    // learned tonight can't change tonight's gains.
    Proficiency::award(state, "husbandry", night.experience);
    last_settled_day = day;
    state.changed();
    return {.news = night.news};
}
