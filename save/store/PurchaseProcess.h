#pragma once
#include <functional>
#include <optional>

#include "content/Loot.h"
#include "save/events/EventKind.h"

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
enum class Arrival { PopUp, Flight, Stream };

// What a product would bring if it were paid now.
struct PurchaseProcess {
    std::string Product;
    std::vector<LootData> Reward;
    std::string Source;  // of the reward, as in Utils::Loot
    Arrival Arrives = Arrival::PopUp;
    bool Gathers = false;  // the reward is one currency, of which more may come until it is paid for
    bool RemovesAds = true;
    bool IsCounted = true;  // its price counts for the purchase event
    // Its limit is reached, part of it would be nothing new, or he has it and it still runs. He should not be let pay
    // for it; if he has, it is granted all the same.
    bool IsSoldOut = false;
    bool ComesOnce = false;  // once in a turn: the next one unlocks nothing new before the next turn
    // All else that is counted once, when the reward is given.
    std::function<void()> OnReward = [] {};
    // What he gets beside the reward, and the terms of what is unlocked.
    std::vector<LootData> Opens;
    std::string Unlocked, AlsoUnlocked;
    // What runs for a time, or stands in a record of its own: a card, a pass, a track.
    // False: he has had it already.
    std::function<bool(const Payment&)> Begin = [](const Payment&) { return false; };
    std::optional<GameEvent> Event;  // to one of whose turns all of that belongs
    // Begins another event's pass, if that ran as he paid.
    std::function<void(const Payment&)> BeginAlso = [](const Payment&) {};

    // Makes his all that stays his, for good or for as long as he paid: heroes and pets, freedom from ads, and what
    // begins. It may be called again at any moment. What belongs to a turn that is not open waits for that, and the
    // open one notes what was paid for it.
    void Unlock(const Payment& payment) const;
    // Only what it begins: a card, a track, or a pass if its turn is open.
    void UnlockTurn(const Payment& payment) const;
    // What it unlocks belongs to one turn of its event.
    bool IsOfTurn() const;
    // That payment belongs to a turn that is not open now.
    bool IsOfOtherTurn(const Payment& payment) const;
};

namespace PurchaseProcessFactory {
// Looks it up and changes nothing. Nothing for a product that is not in the catalogue or has no row in its table.
std::optional<PurchaseProcess> CreateReward(const std::string& productId);
}  // namespace PurchaseProcessFactory
