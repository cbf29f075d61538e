// The spending event. It counts the money that the player spends in the store, and grants a reward at each tier. A
// new period starts as soon as the previous one has ended. `Time_Start_Loop` stores the end of the period, despite
// its name.
#include "save/store/PurchaseEvent.h"

#include <cmath>

#include "content/store/Product.h"
#include "engine/base/Log.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/Tuning.h"

PurchaseEventSave Save::PurchaseEventSave;

namespace {
TimeSpan GetPeriodDuration() { return TimeSpan::FromMinutes(Tuning().LootTimePurchaseEvent); }
}  // namespace

void PurchaseEventSave::RestartPeriodTimer() { Time_Start_Loop = UnbiasedTime::UtcNow() + GetPeriodDuration(); }

std::vector<LootData> PurchaseEventSave::GetUnclaimedRewards() const {
    std::vector<LootData> rewards;
    for (const PurchaseEventEntity& tier : Base::PurchaseEventTable)
        if (CanClaimReward(tier)) std::ranges::copy(tier.Rewards, std::back_inserter(rewards));
    return rewards;
}

void PurchaseEventSave::StartLoopTimePurchase() {
    const std::vector<LootData> unclaimedRewards = GetUnclaimedRewards();
    MoneyPurchased = 0;
    PurchaseItemSaves.clear();
    isLooped = true;
    RestartPeriodTimer();
    Utils::GrantUnclaimedRewards(unclaimedRewards);
    Save::MarkRecordsChanged();
}

PurchaseItemSave* PurchaseEventSave::GetPurchaseItemSave(int tierId) { return FindEntry(PurchaseItemSaves, tierId); }

bool PurchaseEventSave::HasSpent(float dollars) const { return std::lround(MoneyPurchased) >= std::lround(dollars); }

bool PurchaseEventSave::IsRewardClaimed(const PurchaseEventEntity& tier) const {
    return std::ranges::any_of(PurchaseItemSaves, [&tier](const PurchaseItemSave& storedTier) {
        return storedTier.Id == tier.Id && storedTier.ISClaimed;
    });
}

void PurchaseEventSave::ClaimPurchaseReward(int tierId) {
    if (PurchaseItemSave* storedTier = GetPurchaseItemSave(tierId)) storedTier->ISClaimed = true;
    Save::MarkRecordsChanged();
    On::ClaimPurchaseReward.Post();
}

bool PurchaseEventSave::IsInCurrentPeriod(DateTime paymentTime) {
    return paymentTime + GetPeriodDuration() >= UnbiasedTime::UtcNow();
}

void PurchaseEventSave::SetDataPurchase(const std::string& purchasedProductId) {
    const auto* product = Base::Product.Find(purchasedProductId);
    if (product) AddSpentMoney(product->Price);
    else LogError("[PurchaseEventSave] Unknown product: " + purchasedProductId);
}

void PurchaseEventSave::AddSpentMoney(float dollars) {
    StartNewPeriodIfDue();
    // If the device's clock may be wrong, the period could end too early, and the purchase would be lost for the event.
    // So give the player the full time again.
    const bool couldPeriodEndTooEarly = UnbiasedTime::IsUncertain();
    if (couldPeriodEndTooEarly) RestartPeriodTimer();
    MoneyPurchased += dollars;
    On::OnGetPurchaseSuccesfull.Post();
    Save::MarkRecordsChanged();
}

void PurchaseEventSave::CheckReset() {
    const bool hasPeriod = Time_Start_Loop != DateTime();
    if (!hasPeriod || UnbiasedTime::HasPassedOnTrustedClock(Time_Start_Loop)) StartLoopTimePurchase();
}

std::vector<StoredTimeReference> PurchaseEventSave::GetTimesToCorrect() {
    return {{Time_Start_Loop, StoredTimeReference::PeriodTime, GetPeriodDuration()}};
}

void PurchaseEventSave::StartNewPeriodIfDue() {
    isLooped = true;
    CheckReset();
    for (const PurchaseEventEntity& tier : Base::PurchaseEventTable)
        if (!GetPurchaseItemSave(tier.Id)) PurchaseItemSaves.push_back({.Id = tier.Id});
}

void PurchaseEventSave::Fix() { StartNewPeriodIfDue(); }
