/*
 * Tracks the check-in calendar and the daily gifts. The calendar moves on at a daily reset,
 * whereas the gifts compare the time of their last reset with the clock when the record is brought
 * up to date.
 */
#include "save/quests/Daily.h"

#include "content/store/Daily.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"

using UnbiasedTime::UtcNow;

DailySave Save::Daily;
DailyGiftSave Save::DailyGift;

void DailySave::OnDailyReset() {
    // An unclaimed day stays current, so a missed day is not lost.
    if (!CanReward()) Select++;
}

void DailySave::BringUpToDate() {
    CheckIn.resize(Base::Daily.size());
    // The days are claimed in order, so the current day cannot be later than the first unclaimed day.
    const int firstUnclaimedDay = int(std::ranges::count(CheckIn, true));
    // With three days claimed, a stored 5 becomes 3, while a stored 2 stays, because that day was
    // claimed and the next has not begun.
    Select = std::min(Select, firstUnclaimedDay);
}

void DailyGiftSave::Reset() {
    for (DailyGiftItemSave& gift : DailyGiftItems) gift.CountClaim = 0;
    LastRefreshTime = UtcNow().ToUnixTime();
}

DailyGiftItemSave* DailyGiftSave::GetDailyGiftItem(int giftId) { return FindEntry(DailyGiftItems, giftId); }

void DailyGiftSave::ClaimItem(int giftId) {
    DailyGiftItemSave* gift = GetDailyGiftItem(giftId);
    if (!gift) return;
    gift->CountClaim++;
    On::GetDailyReward.Post();
}

int DailyGiftSave::GetRemainingClaims(int giftId) {
    const DailyGiftItemSave* gift = GetDailyGiftItem(giftId);
    const auto* tableRow = Base::DailyGift.Find(giftId);
    // If the table's limit drops to 3 after 5 claims, the result is 0, not -2.
    return gift && tableRow ? std::max(tableRow->Limit - gift->CountClaim, 0) : 0;
}

TimeSpan DailyGiftSave::GetTimeUntilReset() const {
    return DateTime::FromUnixTime(LastRefreshTime).Date().AddDays(1) - UtcNow();
}

bool DailyGiftSave::CheckPrevItemReceived(int giftId) {
    if (giftId == 0) return true;
    const int previousGiftId = giftId - 1;
    // GetRemainingClaims() also returns 0 for an unknown ID, so without the table check a gap in
    // the IDs would unlock the next gift.
    return Base::DailyGift.Find(previousGiftId) && GetRemainingClaims(previousGiftId) == 0;
}

void DailyGiftSave::BringUpToDate() {
    std::erase_if(DailyGiftItems, [](const DailyGiftItemSave& gift) { return !Base::DailyGift.Find(gift.Id); });
    for (auto& row : Base::DailyGift)
        if (!GetDailyGiftItem(row.Id)) DailyGiftItems.push_back({.Id = row.Id});
    DateTime lastReset = DateTime::FromUnixTime(LastRefreshTime);
    UnbiasedTime::ClampFutureTime({lastReset});
    LastRefreshTime = lastReset.ToUnixTime();
    // Date() drops the time of day, so the day is measured from midnight, as in
    // GetTimeUntilReset().
    if (UnbiasedTime::HasDayPassedSince(lastReset.Date())) Reset();
}
