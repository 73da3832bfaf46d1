// A shop to which somebody has just come for what he booked.
#pragma once

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/order_requirements.h"
#include "rules/business/small_orders.h"
#include "trade/one_customer.h"

struct BookingShop : OneCustomer {
    Dict record() const { return SmallOrders::data(state); }
    Value booking(Int place = 0) const { return record()["active"][place]; }
    std::string record_error() const { return SmallOrders::validation_error(record(), state.day); }

    static Dict booking_of(const std::string& contact, const List& lines, Int due, const Dict& more = {}) {
        Dict booking{{"id", "small_of_" + contact},
                     {"customer", "4_0"},
                     {"contact", contact},
                     {"kind", lines[0]["kind"]},
                     {"needed", lines[0]["needed"]},
                     {"given", 0},
                     {"issued", due - 3},
                     {"due", due},
                     {"paid", 0},
                     {"tier", "small"},
                     {"booking", true},
                     {"lines", lines}};
        for (const auto& [key, value] : more.dict()) booking.set(key, value);
        return booking;
    }
    void book(const std::string& contact, const List& lines, Int due, const Dict& more = {}) {
        SmallOrders::edit_data(state)["active"].push(booking_of(contact, lines, due, more));
    }
    // The day on which they come, and nobody else.
    void come_for(const List& lines, const Dict& more = {}) {
        state.day = 41;
        trading.customers = List();
        SmallOrders::edit_data(state)["active"] = List();
        book("linlan", lines, 41, more);
        trading.customer_index = 0;
        BulkOrders::prepare_visits(trading);
        trading.trading_open = true;
        EXPECT_EQ(record_error(), "");
        EXPECT_EQ(BulkOrders::client_error(trading.customer(), record(), state.day), "");
    }

    // As it is let go over the counter.
    std::string sell(Int uid) {
        const auto selection = BulkOrders::drag_selection(trading, uid);
        if (!selection.error.empty()) return selection.error;
        trading.mode = "sell";
        trading.basket = Dict();
        trading.basket.set(uid, selection.quantity);
        return trading.confirm();
    }
};
