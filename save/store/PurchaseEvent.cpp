// The spending event. It counts the money that the player spends in the store within a period, and grants a reward at
// each tier, for example at $14. After each period, a new one starts.
#include "save/store/PurchaseEvent.h"

#include <cmath>

#include "content/store/Product.h"
#include "engine/base/Log.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/Tuning.h"

PurchaseEventSave Save::PurchaseEventSave;

namespace {
TimeSpan GetPeriodDuration() { return TimeSpan::FromMinutes(Tuning().LootTimePurchaseEvent); }

// Rounds, because a sum of prices can be slightly too low: three times 4.99 results in 14.969999.
long ToCents(float dollars) { return std::lround(dollars * 100); }
}  // namespace

void PurchaseEventSave::StartNewPeriodIfDue() {
    const bool hasPeriod = PeriodEnd() != DateTime();
    if (!hasPeriod || UnbiasedTime::HasPassedOnTrustedClock(PeriodEnd())) StartNewPeriod();
}

void PurchaseEventSave::StartNewPeriod() {
    const std::vector<LootData> unclaimedRewards = GetUnclaimedRewards();
    MoneyPurchased = 0;
    isLooped = true;  // part of the stored format, but nothing reads it
    Tiers().clear();
    AddMissingTiers();
    RestartTimeLimit();
    Utils::GrantUnclaimedRewards(unclaimedRewards);
    Save::MarkRecordsChanged();
}

void PurchaseEventSave::AddMissingTiers() {
    for (const PurchaseEventEntity& tier : Base::PurchaseEventTable)
        if (!FindTier(tier.Id)) Tiers().push_back({.Id = tier.Id});
}

void PurchaseEventSave::RestartTimeLimit() {
    Time_Start_Loop = UnbiasedTime::UtcNow() + GetPeriodDuration();  // the end of the period, see PeriodEnd()
}

void PurchaseEventSave::CountPurchase(const std::string& productId) {
    const ProductEntity* product = Base::Product.Find(productId);
    if (!product) {
        LogError("[PurchaseEventSave] Unknown product: " + productId);
        return;
    }
    StartNewPeriodIfDue();  // the period may have ended since the game started
    // If the device's clock may be wrong, the period could end too early, and the purchase would be lost for the event.
    // So give the player the full time again.
    if (UnbiasedTime::IsUncertain()) RestartTimeLimit();
    MoneyPurchased += product->Price;
    On::OnGetPurchaseSuccesfull.Post();
    Save::MarkRecordsChanged();
}

bool PurchaseEventSave::IsTooOldToCount(DateTime paymentTime) {
    return paymentTime + GetPeriodDuration() < UnbiasedTime::UtcNow();
}

bool PurchaseEventSave::HasSpent(float dollars) const { return ToCents(MoneyPurchased) >= ToCents(dollars); }

bool PurchaseEventSave::IsRewardClaimed(const PurchaseEventEntity& tier) const {
    return std::ranges::any_of(Tiers(), [&tier](const PurchaseItemSave& storedTier) {
        return storedTier.Id == tier.Id && storedTier.IsClaimed();
    });
}

std::vector<LootData> PurchaseEventSave::GetUnclaimedRewards() const {
    std::vector<LootData> rewards;
    for (const PurchaseEventEntity& tier : Base::PurchaseEventTable)
        if (CanClaimReward(tier)) rewards.insert(rewards.end(), tier.Rewards.begin(), tier.Rewards.end());
    return rewards;
}

// The caller checks CanClaimReward(), and grants the rewards.
void PurchaseEventSave::ClaimPurchaseReward(int tierId) {
    PurchaseItemSave* tier = FindTier(tierId);
    if (!tier) return;
    tier->MarkAsClaimed();
    Save::MarkRecordsChanged();
    On::ClaimPurchaseReward.Post();
}

std::vector<StoredTimeReference> PurchaseEventSave::GetTimesToCorrect() {
    DateTime& periodEnd = Time_Start_Loop;
    return {{periodEnd, StoredTimeReference::PeriodTime, GetPeriodDuration()}};
}

void PurchaseEventSave::BringUpToDate() {
    StartNewPeriodIfDue();
    AddMissingTiers();
}
