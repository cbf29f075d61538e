#include "ui/quests/AchievementGoals.h"

#include "framework/Events.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Achievement.h"

namespace {
// Returns the next step of an achievement, or its last step if the player has claimed all of them.
Goal CreateGoal(const AchievementEntity& achievement) {
    const AchievementData& progress = Save::Achievement.DicDataAchievement[achievement.Type];
    const size_t claimedStepCount = size_t(progress.Index);
    const size_t lastStep = achievement.Target.size() - 1;
    const size_t shownStep = std::min(claimedStepCount, lastStep);
    const auto target = achievement.Target[shownStep];
    const size_t lastRewardIndex = achievement.Rewards.size() - 1;  // a shorter list repeats its last reward
    return {.Id = int(achievement.Type),
            .Text = FormatGoalText("Achievement/" + GetEnumName(achievement.Type), target),
            .Current = progress.Current,
            .Target = uint64_t(target),
            .Rewards = {achievement.Rewards[std::min(shownStep, lastRewardIndex)]},
            .IsClaimed = claimedStepCount > lastStep,
            .ShowsDisabledClaimButton = true};
}
}  // namespace

std::vector<Goal> AchievementGoals::GetAll() {
    std::vector<Goal> achievements;
    for (const AchievementEntity& achievement : Base::Achievement) achievements.push_back(CreateGoal(achievement));
    return achievements;
}

void AchievementGoals::Claim(const Goal& achievement) {
    Save::Achievement.Accept(AchievementType(achievement.Id));
    Save::MarkRecordsChanged();
    Rewards::GrantAndShow(achievement.Rewards, "Achievement");
    On::ClaimAchievement.Post();
}
