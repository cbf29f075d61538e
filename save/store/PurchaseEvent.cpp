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

void PurchaseEventSave::StartLoopTimePurchase() {
    std::vector<LootData> unclaimed;
    for (auto& tier : Base::PurchaseEventTable)
        if (CanClaimReward(tier)) unclaimed.insert(unclaimed.end(), tier.Rewards.begin(), tier.Rewards.end());
    MoneyPurchased = 0;
    PurchaseItemSaves.clear();
    Time_Start_Loop = UnbiasedTime::UtcNow() + GetPeriodDuration();
    isLooped = true;
    Utils::GrantUnclaimedRewards(unclaimed);
    Save::MarkRecordsChanged();
}

PurchaseItemSave* PurchaseEventSave::GetPurchaseItemSave(int tierId) { return FindEntry(PurchaseItemSaves, tierId); }

bool PurchaseEventSave::HasSpent(float dollars) const { return std::lround(MoneyPurchased) >= std::lround(dollars); }

bool PurchaseEventSave::IsRewardClaimed(const PurchaseEventEntity& tier) const {
    return std::ranges::any_of(PurchaseItemSaves, [&tier](auto& item) { return item.Id == tier.Id && item.ISClaimed; });
}

void PurchaseEventSave::ClaimPurchaseReward(int tierId) {
    if (auto* item = GetPurchaseItemSave(tierId)) item->ISClaimed = true;
    Save::MarkRecordsChanged();
    On::ClaimPurchaseReward.Post();
}

bool PurchaseEventSave::IsInCurrentPeriod(DateTime paymentTime) {
    return paymentTime + GetPeriodDuration() >= UnbiasedTime::UtcNow();
}

void PurchaseEventSave::SetDataPurchase(const std::string& purchasedProductId) {
    auto* row = Base::Product.Find(purchasedProductId);
    if (!row) return LogError("[PurchaseEventSave] Unknown product: " + purchasedProductId);
    // Start a new period first if the last one has ended.
    Fix();
    // While the clock is uncertain, restart the period. Otherwise, it could end too early, and the purchase would not
    // count.
    if (UnbiasedTime::IsUncertain()) Time_Start_Loop = UnbiasedTime::UtcNow() + GetPeriodDuration();
    MoneyPurchased += row->Price;
    On::OnGetPurchaseSuccesfull.Post();
    Save::MarkRecordsChanged();
}

void PurchaseEventSave::CheckReset() {
    if (Time_Start_Loop == DateTime() || UnbiasedTime::HasCertainlyPassed(Time_Start_Loop)) StartLoopTimePurchase();
}

std::vector<StoredTime> PurchaseEventSave::GetStoredTimes() {
    return {{Time_Start_Loop, StoredTime::PeriodTime, GetPeriodDuration()}};
}

void PurchaseEventSave::Fix() {
    isLooped = true;
    CheckReset();
    for (auto& row : Base::PurchaseEventTable)
        if (!GetPurchaseItemSave(row.Id)) PurchaseItemSaves.push_back({row.Id});
}
