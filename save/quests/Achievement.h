#pragma once
#include "content/Loot.h"
#include "content/quests/Achievement.h"
#include "save/Record.h"

struct AchievementData {
    int Index = 0;         // number of claimed tiers
    uint64_t Current = 0;  // total count since the player's first day
    bool IsLoot = false;
    FIELDS(Index, Current, IsLoot)
};

class AchievementSave : public BaseDataSave {
public:
    std::map<AchievementType, AchievementData> DicDataAchievement;
    FIELDS(DicDataAchievement)

    void Accept(AchievementType achievementToClaim);
    void AddProgress(AchievementType achievement, uint64_t amount = 1) {
        DicDataAchievement[achievement].Current += amount;
    }
    // Updates the number of owned heroes. Copies do not count.
    void UpdateOwnedHeroCount();
    // Counts spent coins and diamonds. The amount of a refund is negative.
    void UseCurrency(CurrencyType currency, int64_t spentAmountToCount);
    void OnDailyReset() override { AddProgress(AchievementType::Login); }
    void BringUpToDate() override;

private:
    void RaiseProgressTo(AchievementType achievement, uint64_t minimum);
    void RestoreLostProgress();
};

namespace Save {
extern AchievementSave Achievement;
}
