// The rewards that a player can earn only once: for quests, the missions of new players, and achievements.
#include "app/balance/Income.h"
#include "content/quests/Quest.h"
#include "content/quests/Rookie.h"

namespace {
constexpr double RookieDays = 9;  // number of days over which the rewards of a new player's missions are spread
}  // namespace

void Income::AddFirstWinRewards(PlayerResources& resources, int zone) {
    const int wonZoneCount = zone + 1;
    // Players do the quests in the order of the table, so a quest for winning a zone also delays all quests after it.
    int requiredZoneCount = 1;  // number of zones that the player must have won to reach the current quest
    for (const QuestEntity& quest : Base::Quest) {
        if (quest.Type == QuestType::PassChapter) requiredZoneCount = quest.Target;
        const bool isReachedNow = requiredZoneCount == wonZoneCount && quest.Active;
        if (isReachedNow) resources.AddRewards(quest.Rewards);
    }
}

void Income::AddBeginnerRewards(PlayerResources& resources, double fromDay, double toDay) {
    const double rookieDayCount = std::min(toDay, RookieDays) - std::min(fromDay, RookieDays);
    const double rewardShare = rookieDayCount / RookieDays;
    for (const RookieRewardEntity& milestone : Base::RookieReward) resources.AddRewards(milestone.Rewards, rewardShare);
    for (const RookieMissionEntity& mission : Base::RookieMission)
        for (const std::optional<LootData>& reward : mission.Reward)
            if (reward) resources.AddReward(*reward, rewardShare);
}

// Grants the reward of each target between the previous and the current count. For example, after a player has raised
// the number of wins from 8 to 25, the targets 10 and 20 are new.
void Income::AddAchievementRewards(PlayerResources& resources, ActionCounts& rewardedCounts) {
    ActionCounts currentCounts = resources.ActionsDone;  // copied, because rewards can add further actions
    for (const AchievementEntity& achievement : Base::Achievement) {
        const double previousCount = rewardedCounts[achievement.Type];
        const double currentCount = currentCounts[achievement.Type];
        for (size_t tier = 0; tier < achievement.Target.size(); tier++) {
            const auto target = achievement.Target[tier];
            const bool isNewlyReached = previousCount < target && target <= currentCount;
            const size_t rewardIndex = std::min(tier, achievement.Rewards.size() - 1);
            if (isNewlyReached) resources.AddReward(achievement.Rewards[rewardIndex]);
        }
    }
    rewardedCounts = currentCounts;
}
