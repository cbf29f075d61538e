#pragma once
#include <functional>
#include <optional>

#include "content/Loot.h"
#include "save/events/EventDefinition.h"

struct Payment;

// Prefix of all product IDs.
inline const std::string ProductPrefix = "com.brevix.quarlo.plenth.";
// Products that exist only in the catalogue and have no row in the table of an event.
namespace PurchaseProductKey {
inline const std::string QuarloPlenthHalloween_premium = ProductPrefix + "halloween_premium";
inline const std::string QuarloPlenthChristmas_premium = ProductPrefix + "christmas_premium";
inline const std::string QuarloPlenthDailyboss_premium = ProductPrefix + "dailyboss_premium";
}  // namespace PurchaseProductKey

// Preference key. The value is 1 until the player has received doubled diamonds for their first diamond purchase.
inline constexpr const char* FirstGemShop = "FirstGemShop";

// How the reward of a purchase is shown: in a pop-up, or as icons that fly to their counter, a few or a long stream.
enum class RewardAnimation { PopUp, Flight, Stream };

// Describes what the purchase of a product would grant now.
struct PurchaseProcess {
    std::string Product;
    std::vector<LootData> Reward;
    std::string Source;  // origin of the reward, see Utils::Loot()
    RewardAnimation Arrival = RewardAnimation::PopUp;
    bool CanGrowUntilPaid = false;  // the amount in `Reward` can increase until the payment, as with the piggy bank
    bool RemovesAds = true;
    bool IsCounted = true;  // the price counts for the purchase event
    // Whether the shop should no longer offer the product: its limit is reached, the player already owns a part of it,
    // or it is still active. If the player has paid anyway, the product is granted.
    bool IsSoldOut = false;
    // Called once, when the reward is granted. Counts the purchase.
    std::function<void()> OnReward = [] {};
    // Goods that are granted in addition to `Reward`.
    std::vector<LootData> Extras;
    std::string Unlocked;  // term for the unlocked pass or reward track; empty = none
    // Activates a membership or reward track. Can be called repeatedly. Returns false if this payment has already
    // activated it.
    std::function<bool(const Payment&)> ActivateRight = [](const Payment&) { return false; };

    std::optional<GameEvent> Event;         // event to which the product belongs
    bool IsPass = false;                    // the product is the pass of `Event`
    std::optional<GameEvent> IncludedPass;  // event whose pass is included

    // Restores everything permanent that the payment has unlocked: heroes, pets, the removal of ads, memberships and
    // passes. Can be called repeatedly.
    void Unlock(const Payment& payment) const;
    // Unlocks only the passes, and adds the payment to the records of the open event periods to which it belongs.
    // Passes of other periods are unlocked when these open.
    void UnlockEventPasses(const Payment& payment) const;
};

namespace PurchaseProcessFactory {
// Returns what a purchase of the product would grant, without changing anything. Returns nullopt if the product is not
// in the catalogue or has no row in its table.
std::optional<PurchaseProcess> CreateReward(const std::string& productId);
}  // namespace PurchaseProcessFactory
