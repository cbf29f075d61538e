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
TimeSpan Period() { return TimeSpan::FromMinutes(Tuning().LootTimePurchaseEvent); }
}  // namespace

void PurchaseEventSave::StartLoopTimePurchase() {
    std::vector<LootData> left;
    for (auto& tier : Base::PurchaseEventTable)
        if (IsDue(tier)) left.insert(left.end(), tier.Rewards.begin(), tier.Rewards.end());
    MoneyPurchased = 0;
    PurchaseItemSaves.clear();
    Time_Start_Loop = UnbiasedTime::UtcNow() + Period();
    isLooped = true;
    Utils::GiveLeft(left);
    Save::Changed();
}

PurchaseItemSave* PurchaseEventSave::GetPurchaseItemSave(int id) { return FindEntry(PurchaseItemSaves, id); }

bool PurchaseEventSave::HasSpent(float dollars) const { return std::lround(MoneyPurchased) >= std::lround(dollars); }

bool PurchaseEventSave::IsClaimed(const PurchaseEventEntity& tier) const {
    return std::ranges::any_of(PurchaseItemSaves, [&tier](auto& item) { return item.Id == tier.Id && item.ISClaimed; });
}

void PurchaseEventSave::ClaimPurchaseReward(int id) {
    if (auto* item = GetPurchaseItemSave(id)) item->ISClaimed = true;
    Save::Changed();
    On::ClaimPurchaseReward.Post();
}

bool PurchaseEventSave::IsRecent(DateTime paid) { return paid + Period() >= UnbiasedTime::UtcNow(); }

void PurchaseEventSave::SetDataPurchase(const std::string& product) {
    auto* row = Base::Product.Find(product);
    if (!row) return LogError("[PurchaseEventSave] The store sells no " + product);
    Fix();  // the period may have ended since the game began
    // While nobody is certain of that, what he pays for must not be lost with it.
    if (UnbiasedTime::IsInDoubt()) Time_Start_Loop = UnbiasedTime::UtcNow() + Period();
    MoneyPurchased += row->Price;
    On::OnGetPurchaseSuccesfull.Post();
    Save::Changed();
}

void PurchaseEventSave::CheckReset() {
    if (Time_Start_Loop == DateTime() || UnbiasedTime::IsOver(Time_Start_Loop)) StartLoopTimePurchase();
}

std::vector<NotedTime> PurchaseEventSave::Times() { return {{Time_Start_Loop, NotedTime::Running, Period()}}; }

void PurchaseEventSave::Fix() {
    isLooped = true;
    CheckReset();
    for (auto& row : Base::PurchaseEventTable)
        if (!GetPurchaseItemSave(row.Id)) PurchaseItemSaves.push_back({row.Id});
}
