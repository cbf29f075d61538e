#pragma once
#include "content/Loot.h"
#include "save/events/EventDefinition.h"

ENUM(PaymentState,
     Ordered,  // the player has not received the goods yet; the store keeps the payment open
     Granted)  // the player has received the goods

// A purchase for money, or a redeemed gift code.
struct Payment {
    // The store's transaction ID, or the ID of the redeemed gift code. Empty if the order is not paid yet.
    std::string Transaction;
    std::string Product;
    std::string Order;  // text of the order, see OrderText
    DateTime At;        // time at which the goods were granted, or time of the order if they were not granted yet
    PaymentState State = PaymentState::Ordered;
    bool IsReported = false;  // whether analytics has received the purchase
    // The event periods to which a granted payment belongs, by event. An empty period means the next one.
    std::map<GameEvent, EventPeriod> Of;
    // The rewards that the player saw when ordering. The shop may offer other rewards by the time of the payment, for
    // example the next hero on the banner.
    std::vector<LootData> Promised;
    // Whether the order promised doubled diamonds for the player's first diamond purchase.
    bool IsDoubled = false;
    std::string Progress;  // ID of the saved game that received the goods
    // IDs of the players who own the payment: each player whose saved game was in use when the payment was ordered or
    // granted, or who has continued this saved game (see GeneralSave::Player). Empty if a guest has ordered it on
    // another device, or if it comes from an event record.
    //
    //     The player                   | The saved game belongs to     | Existing orders and payments
    //     ---------------------------- | ----------------------------- | ----------------------------------------------
    //     links an account             | the account                   | also belong to the account
    //     signs out of the account     | a new guest; LeftBy contains  | stay with the account; open orders wait until
    //                                  |   the account                 |   it signs in again
    //     links again after the server | still the account             | also belong to the newly linked account
    //       has lost the account       |                               |
    //     loads another cloud save     | the owner of the cloud save   | those of GeneralSave::Guest also belong to
    //                                  |                               |   this owner, or to the account in LeftBy
    std::vector<std::string> Players;
    FIELDS(Transaction, Product, Order, At, State, IsReported, Promised, IsDoubled, Of, Progress, Players)

    // Creates a payment for a redeemed gift code. The code contains either a product or a list of rewards.
    static Payment CreateForGiftCode(const std::string& giftCodeId, const std::string& product,
                                     std::vector<LootData> rewards = {}) {
        return {.Transaction = GiftCodePrefix + giftCodeId, .Product = product, .Promised = std::move(rewards)};
    }
    bool IsFromGiftCode() const { return Transaction.starts_with(GiftCodePrefix); }
    // Returns a short hash that identifies the payment in saved games. An order and its payment have the same hash.
    std::string GetHash() const;

private:
    static constexpr const char* GiftCodePrefix = "gift-";
};
