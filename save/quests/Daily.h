#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(GetDailyReward, 224)

// The check-in calendar. The player claims the days one after another.
class DailySave : public BaseDataSave {
public:
    int Select = 0;             // index of the current day
    std::vector<bool> CheckIn;  // whether each day was claimed
    FIELDS(Select, CheckIn)

    bool CanReward() const { return Select < int(CheckIn.size()) && !CheckIn[Select]; }
    void Accept(int dayToClaim) { CheckIn.at(dayToClaim) = true; }
    void OnDailyReset() override;
    void BringUpToDate() override;
};

struct DailyGiftItemSave {
    int Id = 0;
    int CountClaim = 0;
    FIELDS(Id, CountClaim)
};

// Daily gifts for watching ads. They are reset at midnight UTC.
class DailyGiftSave : public BaseDataSave {
public:
    std::vector<DailyGiftItemSave> DailyGiftItems;
    int64_t LastRefreshTime = 0;  // Unix time
    FIELDS(DailyGiftItems, LastRefreshTime)

    void Reset();
    DailyGiftItemSave* GetDailyGiftItem(int giftId);
    void ClaimItem(int giftId);
    // Returns how often the gift can still be claimed today.
    int GetRemainingClaims(int giftId);
    // Returns the time until all gifts are reset.
    TimeSpan GetTimeUntilReset() const;
    // Whether the gift is unlocked. Each gift requires that the player has used all of today's claims of the previous
    // gift. The first gift is always unlocked.
    bool CheckPrevItemReceived(int giftId);
    void BringUpToDate() override;
};

namespace Save {
extern DailySave Daily;
extern DailyGiftSave DailyGift;
}  // namespace Save
