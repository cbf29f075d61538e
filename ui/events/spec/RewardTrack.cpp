// The rules of a pass. The player collects points to reach its steps, and claims the rewards of the steps in order.
// Each step has free and premium rewards, which are claimed separately.
#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
const std::string NeedsPremium = "Need to active premium";

const std::vector<LootData>& GetRewardsOfTier(const PassStepEntity& step, PassTier tier) {
    return tier == PassTier::Free ? step.Free : step.Premium;
}
}  // namespace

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
    if (IsPremiumLocked()) return Saved.ReceivedFree;
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium);
}

void RewardTrack::SaveProgress() const {
    const PassProgress progress = GetProgress();
    Saved.ReachedStep = progress.LastReachedStep;
    Saved.Level = progress.CurrentStep;
    Saved.Progress = progress.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, PassTier tier) const {
    const bool isClaimed = step <= GetLastClaimedStep(tier);
    return Utils::GetDisplayedRewards(GetRewardsOfTier(GetStep(step), tier), isClaimed);
}

bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium) < GetProgress().LastReachedStep;
}

std::optional<int> RewardTrack::FindNextStepWithHeroOrPet(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PassTier::Premium), IsHeroOrPet)) return step;
    return std::nullopt;
}

std::string RewardTrack::FindClaimError(int step, PassTier tier) const {
    if (step > GetProgress().LastReachedStep) return LockToast;
    if (step <= GetLastClaimedStep(tier)) return "Got the reward";
    if (tier == PassTier::Premium && IsPremiumLocked()) return NeedsPremium;
    if (step > GetLastClaimedStep(tier) + 1) return "Need to claim the above reward";
    return "";
}

void RewardTrack::ClaimRewards(int step, PassTier tier) const {
    const std::string problem = FindClaimError(step, tier);
    const bool requiresAd = tier == PassTier::Premium && !IsPremiumForSale();
    if (problem == NeedsPremium && !OfferPanel.empty()) OpenPanel(OfferPanel);
    else if (!problem.empty()) ShowToast(problem);
    else if (requiresAd) Rewards::ShowRewardedAd([this, step, tier] { GrantRewards(step, tier); }, "R_RewardEvent");
    else GrantRewards(step, tier);
}

void RewardTrack::GrantRewards(int step, PassTier tier) const {
    // If a new event period has started during the ad, the player has not reached this step in the new period. Then the
    // step must not be marked as claimed.
    const bool isSamePeriod = step <= GetProgress().LastReachedStep;
    int& lastClaimedStep = tier == PassTier::Free ? Saved.ReceivedFree : Saved.ReceivedPremium;
    if (isSamePeriod) lastClaimedStep = step;
    Rewards::GrantAndShow(GetRewardsOfTier(GetStep(step), tier), Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
