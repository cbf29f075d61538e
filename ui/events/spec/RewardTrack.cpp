// The progress in a pass. The player collects points to reach its steps, and claims the rewards of the steps in order.
// Each step has free and premium rewards, which are claimed separately (ClaimingSteps.cpp).
#include "ui/events/spec/RewardTrack.h"

#include "save/Loot.h"

RewardTrack::PassProgress RewardTrack::GetProgressForPoints(int totalPoints) const {
    int remainingPoints = totalPoints;
    for (int step = 0; step < GetStepCount(); step++) {
        const int cost = GetStepCost(step);
        if (remainingPoints < cost)
            return {
                .LastReachedStep = step - 1, .CurrentStep = step, .Points = std::max(remainingPoints, 0), .Cost = cost};
        remainingPoints -= cost;
    }
    const int lastStep = GetStepCount() - 1;
    const int lastCost = GetStepCost(lastStep);
    return {.LastReachedStep = lastStep, .CurrentStep = lastStep, .Points = lastCost, .Cost = lastCost};
}

RewardTrack::StepProgress RewardTrack::GetProgressToNextClaim() const {
    const int lastStep = GetStepCount() - 1;
    const int stepAfterLastClaim = std::min(FindLastClaimedStep() + 1, lastStep);
    const int cost = GetStepCost(stepAfterLastClaim);
    const PassProgress progress = GetProgress();
    const bool isReached = stepAfterLastClaim <= progress.LastReachedStep;
    return {.Step = stepAfterLastClaim, .Points = isReached ? cost : progress.Points, .Cost = cost};
}

int RewardTrack::FindLastClaimedStep() const {
    if (IsPremiumLocked()) return Saved.ClaimedFreeStep;
    return std::min(Saved.ClaimedFreeStep, Saved.ClaimedPremiumStep);
}

void RewardTrack::SaveProgress() const {
    const PassProgress progress = GetProgress();
    Saved.ReachedStep = progress.LastReachedStep;
    Saved.CurrentStep = progress.CurrentStep;
    Saved.CurrentFraction = progress.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, PassTier tier) const {
    const PassStepEntity& row = GetStep(step);
    const bool isClaimed = step <= GetLastClaimedStep(tier);
    return Utils::GetDisplayedRewards(tier == PassTier::Free ? row.Free : row.Premium, isClaimed);
}

// Premium rewards count even if the player has not bought them, because a tap on them opens the pop-up that sells them.
bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ClaimedFreeStep, Saved.ClaimedPremiumStep) < GetProgress().LastReachedStep;
}

std::optional<int> RewardTrack::FindNextStepWithHeroOrPet(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PassTier::Premium), IsHeroOrPet)) return step;
    return std::nullopt;
}
