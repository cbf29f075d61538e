#pragma once
#include <functional>
#include <optional>

#include "content/Loot.h"
#include "save/events/EventDefinition.h"

struct Payment;

// Prefix of all product IDs.
inline const std::string ProductPrefix = "com.brevix.quarlo.plenth.";
// Products that have no row in the table of an event.
namespace PurchaseProductKey {
inline const std::string QuarloPlenthHalloween_premium = ProductPrefix + "halloween_premium";
inline const std::string QuarloPlenthChristmas_premium = ProductPrefix + "christmas_premium";
inline const std::string QuarloPlenthDailyboss_premium = ProductPrefix + "dailyboss_premium";
}  // namespace PurchaseProductKey

// Preference key. The value is 1 until the player has received doubled diamonds for their first diamond purchase.
inline constexpr const char* FirstGemShop = "FirstGemShop";

// How the game shows the reward of a purchase: in a pop-up, as a few icons that fly to their counter, or as a long
// stream of icons.
enum class RewardAnimation { PopUp, Flight, Stream };

// Describes what a purchase of the product would currently grant.
struct PurchaseProcess {
    std::string Product;
    std::vector<LootData> Reward;
    std::string Source;  // origin of the reward, see Utils::Loot()
    RewardAnimation Animation = RewardAnimation::PopUp;
    // Whether the amount in `Reward` can increase until the payment, as in the piggy bank.
    bool CanRewardGrowUntilPaid = false;
    bool RemovesAds = true;
    bool CountsAsSpentMoney = true;  // whether the price counts for the purchase event
    // Whether the shop should not offer the product, because its limit is reached or the player already owns a part of
    // it. A payment for the product is granted anyway.
    bool IsSoldOut = false;
    // Called once when the reward is granted. Counts the purchase.
    std::function<void()> OnReward = [] {};
    // Goods that are granted in addition to `Reward`.
    std::vector<LootData> ExtraRewards;
    std::string UnlockedPassTextKey;  // text key for the name of the unlocked pass; empty = none
    // Activates a membership or reward track. Returns false if this payment has already activated it, so that it is
    // safe to call this again.
    std::function<bool(const Payment&)> ActivateEntitlement = [](const Payment&) { return false; };

    std::optional<GameEvent> Event;         // event that sells the product
    bool IsPass = false;                    // whether the product is the pass of `Event`
    std::optional<GameEvent> IncludedPass;  // event whose pass the product includes

    // Returns `Reward` and `ExtraRewards` in one list.
    std::vector<LootData> GetAllRewards() const;
    // Restores all permanent goods of a payment: heroes, pets, the removal of ads, memberships and passes. Can be
    // called repeatedly.
    void RestorePermanentGoods(const Payment& payment) const;
    // Adds a payment to the records of its event periods, and unlocks the passes that it contains. Skips event periods
    // that are not open. The payment is added to them when they open.
    void RecordPaymentInOpenEvents(const Payment& payment) const;
};

namespace PurchaseProcessFactory {
// Returns what a purchase of the product would grant. Returns nullopt if the product is not in the catalogue or has no
// row in its table.
std::optional<PurchaseProcess> CreateReward(const std::string& productId);
}  // namespace PurchaseProcessFactory
