#include "save/quests/Daily.h"

#include "content/store/Daily.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"

using UnbiasedTime::UtcNow;

DailySave Save::Daily;
DailyGiftSave Save::DailyGift;

void DailySave::NextDay() {
    if (!CanReward()) Select++;
}

void DailySave::Fix() {
    CheckIn.resize(Base::Daily.size());
    // The days are claimed in order, so the current day cannot be later than the first unclaimed day.
    Select = std::min(Select, int(std::ranges::count(CheckIn, true)));
}

void DailyGiftSave::Reset() {
    for (auto& item : DailyGiftItems) item.CountClaim = 0;
    LastRefreshTime = UtcNow().ToUnixTime();
}

DailyGiftItemSave* DailyGiftSave::GetDailyGiftItem(int id) { return FindEntry(DailyGiftItems, id); }

void DailyGiftSave::ClaimItem(int id) {
    auto* item = GetDailyGiftItem(id);
    if (!item) return;
    item->CountClaim++;
    On::GetDailyReward.Post();
}

int DailyGiftSave::GetRemaining(int id) {
    auto* item = GetDailyGiftItem(id);
    auto* row = Base::DailyGift.Find(id);
    return item && row ? std::max(row->Limit - item->CountClaim, 0) : 0;
}

TimeSpan DailyGiftSave::GetTimeLeft() const {
    return DateTime::FromUnixTime(LastRefreshTime).Date().AddDays(1) - UtcNow();
}

bool DailyGiftSave::CheckPrevItemReceived(int id) {
    return id == 0 || (Base::DailyGift.Find(id - 1) && GetRemaining(id - 1) == 0);
}

void DailyGiftSave::Fix() {
    std::erase_if(DailyGiftItems, [](const DailyGiftItemSave& item) { return !Base::DailyGift.Find(item.Id); });
    for (auto& row : Base::DailyGift)
        if (!GetDailyGiftItem(row.Id)) DailyGiftItems.push_back({row.Id});
    DateTime last = DateTime::FromUnixTime(LastRefreshTime);
    UnbiasedTime::LimitToPossible({last});
    LastRefreshTime = last.ToUnixTime();
    if (UnbiasedTime::HasNewDay(last.Date())) Reset();
}
