#pragma once
#include <functional>
#include <optional>

#include "content/Loot.h"
#include "save/events/EventDefinition.h"

struct Payment;

// What every product's id begins with.
inline const std::string ProductPrefix = "com.brevix.quarlo.plenth.";
// The passes that have no row but the catalogue's.
namespace PurchaseProductKey {
inline const std::string QuarloPlenthHalloween_premium = ProductPrefix + "halloween_premium";
inline const std::string QuarloPlenthChristmas_premium = ProductPrefix + "christmas_premium";
inline const std::string QuarloPlenthDailyboss_premium = ProductPrefix + "dailyboss_premium";
}  // namespace PurchaseProductKey

// In the preferences: 1 until he has been paid the diamonds that come twice.
inline constexpr const char* FirstGemShop = "FirstGemShop";

// How the reward comes to who has just paid for it: in a pop-up, or in a flight or a long stream to its counter.
enum class RewardAnimation { PopUp, Flight, Stream };

// What a product would bring if it were paid now.
struct PurchaseProcess {
    std::string Product;
    std::vector<LootData> Reward;
    std::string Source;  // of the reward, as in Utils::Loot
    RewardAnimation Arrival = RewardAnimation::PopUp;
    bool CanGrowUntilPaid = false;  // the reward is one currency, of which more may come until it is paid for
    bool RemovesAds = true;
    bool IsCounted = true;  // its price counts for the purchase event
    // Its limit is reached, part of it would be nothing new, or he has it and it still runs. He should not be let pay
    // for it; if he has, it is granted all the same.
    bool IsSoldOut = false;
    // Runs once, as the reward is given: all else that is counted.
    std::function<void()> OnReward = [] {};
    // What he gets beside the reward, and the term of what is unlocked.
    std::vector<LootData> Extras;
    std::string Unlocked;
    // Runs at any moment, and again: begins a card or a track. False: he has had it already.
    std::function<bool(const Payment&)> ActivateRight = [](const Payment&) { return false; };

    std::optional<GameEvent> Event;         // to one of whose turns it belongs
    bool IsPass = false;                    // of that event
    std::optional<GameEvent> IncludedPass;  // whose pass comes along if it is paid now

    // Makes his all that stays his, for good or for as long as he paid: heroes and pets, freedom from ads, what begins,
    // and passes. It may be called again at any moment.
    void Unlock(const Payment& payment) const;
    // Only its passes. Each open turn to which it belongs notes it; what belongs to another one waits for that.
    void UnlockEventPasses(const Payment& payment) const;
};

namespace PurchaseProcessFactory {
// Looks it up and changes nothing. Nothing for a product that is not in the catalogue or has no row in its table.
std::optional<PurchaseProcess> CreateReward(const std::string& productId);
}  // namespace PurchaseProcessFactory
