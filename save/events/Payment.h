#pragma once
#include "content/Loot.h"
#include "save/events/EventDefinition.h"

ENUM(PaymentState,
     Ordered,  // its goods are still to come, if it is ever paid; until then the store holds it open
     Granted)  // they are the player's

// What the player buys for money, or gets for a gift code.
struct Payment {
    // The store's number for it, or what a gift code has in its place; none while it is ordered.
    std::string Transaction;
    std::string Product;
    std::string Order;  // its text, see OrderText
    DateTime At;        // when it was granted, or else ordered
    PaymentState State = PaymentState::Ordered;
    bool IsReported = false;  // those who count the game's income have heard of it
    // The turn of each event to which it belongs, once it is granted; none: the next one.
    std::map<GameEvent, EventPeriod> Of;
    // What he was shown when he ordered it: the next hero may be on the banner when it comes, or has to come back.
    std::vector<LootData> Promised;
    bool IsDoubled = false;  // he was promised his first diamonds twice
    std::string Progress;    // that has its goods
    // Whose it is: each player whose progress was here as it was ordered or paid, or who has gone on from there: see
    // GeneralSave::Player. None: a guest has ordered it on another device, or an event's record tells of it.
    //
    //                             | whose the progress is | what was ordered or paid for in it
    //   he links an account, or   | the account's         | is passed on to the account
    //     keeps this game for it  |                       |
    //   he signs out of it        | a new guest's,        | stays the account's: open orders wait for it
    //                             |   LeftBy the account  |
    //   the server loses it       | still the account's   | nothing changes; it is passed on as he links anew
    //   he takes another copy     | whose the copy is     | only a guest's goes along, also from an account that had no
    //                             |                       |   game before him; or it goes to the account in LeftBy
    std::vector<std::string> Players;
    FIELDS(Transaction, Product, Order, At, State, IsReported, Promised, IsDoubled, Of, Progress, Players)

    // What a redeemed code brings in place of a payment: a product, or else these rewards. It pays no order.
    static Payment MakeGift(const std::string& claim, const std::string& product, std::vector<LootData> rewards = {}) {
        return {.Transaction = GiftMark + claim, .Product = product, .Promised = std::move(rewards)};
    }
    bool IsGift() const { return Transaction.starts_with(GiftMark); }
    // By which a progress remembers it. The order has the same one.
    std::string GetMark() const;

private:
    static constexpr const char* GiftMark = "gift-";
};
