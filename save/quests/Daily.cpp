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

DailyGiftItemSave* DailyGiftSave::GetDailyGiftItem(int giftId) { return FindEntry(DailyGiftItems, giftId); }

void DailyGiftSave::ClaimItem(int giftId) {
    auto* item = GetDailyGiftItem(giftId);
    if (!item) return;
    item->CountClaim++;
    On::GetDailyReward.Post();
}

int DailyGiftSave::GetRemainingClaims(int giftId) {
    auto* item = GetDailyGiftItem(giftId);
    auto* row = Base::DailyGift.Find(giftId);
    return item && row ? std::max(row->Limit - item->CountClaim, 0) : 0;
}

TimeSpan DailyGiftSave::GetTimeUntilReset() const {
    return DateTime::FromUnixTime(LastRefreshTime).Date().AddDays(1) - UtcNow();
}

bool DailyGiftSave::CheckPrevItemReceived(int giftId) {
    return giftId == 0 || (Base::DailyGift.Find(giftId - 1) && GetRemainingClaims(giftId - 1) == 0);
}

void DailyGiftSave::Fix() {
    std::erase_if(DailyGiftItems, [](const DailyGiftItemSave& item) { return !Base::DailyGift.Find(item.Id); });
    for (auto& row : Base::DailyGift)
        if (!GetDailyGiftItem(row.Id)) DailyGiftItems.push_back({row.Id});
    DateTime last = DateTime::FromUnixTime(LastRefreshTime);
    UnbiasedTime::ClampFutureTime({last});
    LastRefreshTime = last.ToUnixTime();
    if (UnbiasedTime::HasDayPassedSince(last.Date())) Reset();
}
