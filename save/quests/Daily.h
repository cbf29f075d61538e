#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(GetDailyReward, 224)

// The check-in calendar: one day after the other, each waiting until it is claimed.
class DailySave : public BaseDataSave {
public:
    int Select = 0;             // today
    std::vector<bool> CheckIn;  // claimed days
    FIELDS(Select, CheckIn)

    bool CanReward() const { return Select < int(CheckIn.size()) && !CheckIn[Select]; }
    void Accept(int day) { CheckIn.at(day) = true; }
    void NextDay() override;
    void Fix() override;
};

struct DailyGiftItemSave {
    int Id = 0;
    int CountClaim = 0;
    FIELDS(Id, CountClaim)
};

// The gifts for watching ads. Their day ends at midnight, UTC.
class DailyGiftSave : public BaseDataSave {
public:
    std::vector<DailyGiftItemSave> DailyGiftItems;
    int64_t LastRefreshTime = 0;  // seconds since 1970
    FIELDS(DailyGiftItems, LastRefreshTime)

    void Reset();
    DailyGiftItemSave* GetDailyGiftItem(int id);
    void ClaimItem(int id);
    // How often it can still be claimed today.
    int GetRemaining(int id);
    TimeSpan GetTimeLeft() const;  // until all can be claimed anew
    // A gift opens when the one before it has been claimed as often as it can be.
    bool CheckPrevItemReceived(int id);
    void Fix() override;
};

namespace Save {
extern DailySave Daily;
extern DailyGiftSave DailyGift;
}  // namespace Save
