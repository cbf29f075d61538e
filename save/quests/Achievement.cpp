/*
 * Keeps a running total and a claimed tier for each achievement. Claiming moves only the tier on,
 * so the total carries over to the next one. BringUpToDate() adds missing entries, recounts the
 * heroes and then raises totals that have fallen behind other records.
 */
#include "save/quests/Achievement.h"

#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Skins.h"

AchievementSave Save::Achievement;

void AchievementSave::Accept(AchievementType achievementToClaim) {
    AchievementData& achievement = DicDataAchievement[achievementToClaim];
    achievement.Index++;
    achievement.IsLoot = false;
}

void AchievementSave::UseCurrency(CurrencyType currency, int64_t spentAmountToCount) {
    auto addSpentAmount = [&](AchievementType achievement) {
        uint64_t& totalSpent = DicDataAchievement[achievement].Current;
        // The sum is signed so that a refund larger than the total ends at 0 instead of wrapping
        // around: 30 with -50 gives 0.
        totalSpent = uint64_t(std::max<int64_t>(int64_t(totalSpent) + spentAmountToCount, 0));
    };
    if (currency == CurrencyType::Coin) addSpentAmount(AchievementType::UseCoin);
    if (currency == CurrencyType::Diamond) addSpentAmount(AchievementType::UseDiamond);
}

void AchievementSave::UpdateOwnedHeroCount() {
    DicDataAchievement[AchievementType::OwnHero].Current = Save::Skin.Heroes().size();
}

void AchievementSave::BringUpToDate() {
    // try_emplace() keeps existing progress and adds only the types that the record lacks.
    for (AchievementType type : GetEnumValues<AchievementType>()) DicDataAchievement.try_emplace(type);
    UpdateOwnedHeroCount();
    RestoreLostProgress();
}

void AchievementSave::RaiseProgressTo(AchievementType achievement, uint64_t minimum) {
    uint64_t& progress = DicDataAchievement[achievement].Current;
    // With a minimum of 8, a stored 5 becomes 8 and a stored 12 stays.
    progress = std::max(progress, minimum);
}

// Restores progress from other records, in case this record was lost. Never reduces the progress, even if the player
// owns fewer items now.
void AchievementSave::RestoreLostProgress() {
    constexpr uint64_t minLoginCount = 1;  // the player has logged in to start the game
    RaiseProgressTo(AchievementType::OwnEquipment, Save::Equipment.Pieces().size());
    RaiseProgressTo(AchievementType::WatchAds, Save::General.NumAdsReward);
    RaiseProgressTo(AchievementType::Login, minLoginCount);
}
