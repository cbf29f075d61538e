// The spending event. It counts the money that the player spends in the store, and grants a reward at each tier. A
// new period starts as soon as the previous one has ended.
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

void PurchaseEventSave::Fix() {
    CheckReset();
    isLooped = true;
    for (const PurchaseEventEntity& tier : Base::PurchaseEventTable)
        if (!GetPurchaseItemSave(tier.Id)) PurchaseItemSaves.push_back({.Id = tier.Id});
}

void PurchaseEventSave::CheckReset() {
    const bool hasPeriod = Time_Start_Loop != DateTime();
    if (!hasPeriod || UnbiasedTime::HasPassedOnTrustedClock(Time_Start_Loop)) StartLoopTimePurchase();
}

void PurchaseEventSave::StartLoopTimePurchase() {
    std::vector<LootData> unclaimedRewards;
    for (const PurchaseEventEntity& tier : Base::PurchaseEventTable)
        if (CanClaimReward(tier)) std::ranges::copy(tier.Rewards, std::back_inserter(unclaimedRewards));
    MoneyPurchased = 0;
    PurchaseItemSaves.clear();
    Time_Start_Loop = UnbiasedTime::UtcNow() + GetPeriodDuration();
    Utils::GrantUnclaimedRewards(unclaimedRewards);
    Save::MarkRecordsChanged();
}

void PurchaseEventSave::CountPurchase(const std::string& productId) {
    const ProductEntity* product = Base::Product.Find(productId);
    if (!product) {
        LogError("[PurchaseEventSave] Unknown product: " + productId);
        return;
    }
    Fix();
    // If the device's clock may be wrong, the period could end too early, and the purchase would be lost for the event.
    // So give the player the full time again.
    if (UnbiasedTime::IsUncertain()) Time_Start_Loop = UnbiasedTime::UtcNow() + GetPeriodDuration();
    MoneyPurchased += product->Price;
    On::OnGetPurchaseSuccesfull.Post();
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

std::vector<StoredTimeReference> PurchaseEventSave::GetTimesToCorrect() {
    return {{Time_Start_Loop, StoredTimeReference::PeriodTime, GetPeriodDuration()}};
}
