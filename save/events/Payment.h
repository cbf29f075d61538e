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
    std::string Order;  // text of the order, see OrderPayload
    DateTime Time;      // time at which the goods were granted, or time of the order if they were not granted yet
    PaymentState State = PaymentState::Ordered;
    bool IsReported = false;  // whether analytics has received the purchase
    // The event periods to which a granted payment belongs, by event. If the value of an event is empty, the payment
    // belongs to the next period of this event.
    std::map<GameEvent, EventPeriod> Periods;
    // The rewards that the player saw when ordering. The shop may offer other rewards by the time of the payment, for
    // example the next hero on the banner.
    std::vector<LootData> PromisedRewards;
    // Whether the order promised doubled diamonds for the player's first diamond purchase.
    bool IsDoubled = false;
    std::string SavedGameId;  // ID of the saved game that received the goods
    // IDs of the accounts and guests that own the payment. The first owner is the owner of the saved game in which the
    // payment was ordered or granted, see GeneralSave::OwnerId. Empty if a guest has ordered on another device, or if
    // the payment comes from an event record.
    // - When a guest links an account, the account becomes another owner of the guest's payments.
    // - When the server has lost an account and the player links a new one, the new account becomes another owner.
    // - When a guest loads a cloud save, the owner of the cloud save becomes another owner. If the guest had signed out
    //   of an account before, this account becomes another owner instead.
    // - When a player signs out, the payments stay with the account. Open orders wait until the player signs in again.
    std::vector<std::string> OwnerIds;
    FIELDS(Transaction, Product, Order, StoredAs("At") = Time, State, IsReported,
           StoredAs("Promised") = PromisedRewards, IsDoubled, StoredAs("Of") = Periods,
           StoredAs("Progress") = SavedGameId, StoredAs("Players") = OwnerIds)

    // Creates a payment for a redeemed gift code. The code contains either a product or a list of rewards.
    static Payment CreateForGiftCode(const std::string& giftCodeId, const std::string& product,
                                     std::vector<LootData> rewards = {}) {
        return {.Transaction = GiftCodePrefix + giftCodeId, .Product = product, .PromisedRewards = std::move(rewards)};
    }
    bool IsFromGiftCode() const { return Transaction.starts_with(GiftCodePrefix); }
    // Returns a short hash that identifies the payment in saved games. An order and its payment have the same hash.
    std::string GetHash() const;

private:
    static constexpr const char* GiftCodePrefix = "gift-";
};
