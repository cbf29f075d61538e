#include "save/quests/Daily.h"

#include "content/store/Daily.h"
#include "framework/UnbiasedTime.h"

DailySave Save::Daily;
DailyGiftSave Save::DailyGift;

void DailySave::NextDay() {
    if (!CanReward()) Select++;
}

void DailySave::Fix() { CheckIn.resize(Base::Daily.size()); }

void DailyGiftSave::Reset() {
    for (auto& item : DailyGiftItems) item.CountClaim = 0;
    LastRefreshTime = UnbiasedTime::UtcNow().ToUnixTime();
}

DailyGiftItemSave* DailyGiftSave::GetDailyGiftItem(int id) {
    auto item = std::ranges::find(DailyGiftItems, id, &DailyGiftItemSave::Id);
    return item == DailyGiftItems.end() ? nullptr : &*item;
}

void DailyGiftSave::ClaimItem(int id) {
    auto* item = GetDailyGiftItem(id);
    if (!item) return;
    item->CountClaim++;
    On::GetDailyReward.Post();
}

bool DailyGiftSave::CheckPrevItemReceived(int id) {
    if (id <= 0) return id == 0;
    auto* before = GetDailyGiftItem(id - 1);
    auto* row = Base::DailyGift.Find(id - 1);
    return before && row && before->CountClaim >= row->Limit;
}

void DailyGiftSave::Fix() {
    for (auto& row : Base::DailyGift)
        if (!GetDailyGiftItem(row.Id)) DailyGiftItems.push_back({row.Id});
    DateTime nextDay = DateTime::FromUnixTime(LastRefreshTime).Date().AddDays(1);
    if (LastRefreshTime == 0 || nextDay <= UnbiasedTime::UtcNow().AddSeconds(1)) Reset();
}
