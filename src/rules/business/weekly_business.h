// What the shop owes every week, and the two who come because of it.
//
// The landlord brings a bill every seventh day. It is paid in full, or put off once: then it costs a tenth
// more, and with the next bill everything has to be paid, or the lease ends, and with it the run. The buyer
// comes the day before a bill, while one is overdue, and all of that last day, and takes any goods for 80% of
// their value, so that nobody loses the shop with a full store. Who has bought the shop owes a small fee, and
// can't lose it any more.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

class WeeklyBusiness {
public:
    static constexpr Int WEEK = 7;  // from bill to bill, and as long one may be put off
    static constexpr const char* LEASE_OVER = "租约已终止，本局经营已结束。";  // what everything answers then

    GameState& state;
    Dict record;  // saved

    explicit WeeklyBusiness(GameState& shop);

    void advance();    // writes the bills that have fallen due
    void end_lease();  // if it has come to that

    // "seen" {kind}, "defer", "pay" {amount}, "sell_batch" {a quote} or "sell" {uid, quantity, quote}. All of
    // them carry the `revision` of the record that the player was shown. Returns the sentence for the player
    // and has changed nothing then, or an empty text.
    std::string apply(const std::string& action, const Value& args);

    // The lease.
    bool ended() const { return record["ended_day"].whole() > 0; }
    bool owned() const;            // the shop belongs to the player
    Int total() const;             // the open debt
    bool bill_comes() const;       // tomorrow
    Int owed_by_tomorrow() const;  // the open debt, and that bill
    Int deadline() const;          // by the end of this day all of it has to be paid; 0: there is no such day
    bool failure_due() const;      // tonight the debt is paid, or the lease ends
    Int missing_tonight() const;   // cash for that; 0: the lease goes on
    std::string warning() const;   // of the deadline, or ""
    bool overdue() const;          // a bill is open for a week or longer
    bool can_defer() const;
    bool wants_answer() const;    // today's bill is paid or put off before anybody rests
    Int security(Int due) const;  // added to a bill that falls into a riot
    Int next_amount(Int due) const;
    Int next_amount() const { return next_amount(record["next_due"].whole()); }
    std::string reminder() const;  // the short notice in the shop

    // Who comes by today.
    bool landlord_available() const;
    bool merchant_available() const;
    std::string visit_kind() const;  // "landlord", "merchant" or ""

    // What the buyer takes, and what he pays for it.
    std::string sale_error(Int uid) const;
    double base_value(Int uid) const;
    Int unit_price(Int uid) const;
    // His offer for {uid: units}. It says `error` when he refuses; "sell_batch" wants it back as it was.
    Dict sale_batch_preview(const Dict& selection) const;

    static Int base_rent(Int due);
    static Int deferral_fee(Int amount);
    static Int bill_amount(const Value& bill);  // without the fee
    static Int open_amount(const Value& bill);  // with it, less what is paid
    static Dict fresh(Int first_due);
    static Dict migrate(const Value& value, Int day = 1);  // from earlier versions
    static std::string validation_error(const Value& value, Int day);

private:
    std::string _note_visit(const std::string& kind);
    std::string _defer();
    std::string _pay(Int amount);
    std::string _sell_batch(const Value& quote);
    std::string _sell(Int uid, Int units, Int quoted);
    void _hand_over(Int uid, Int units, Int price);
    void _take_money(Int amount);
};
