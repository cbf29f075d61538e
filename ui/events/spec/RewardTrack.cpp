#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
const std::string NeedsPremium = "Need to active premium";

const std::vector<LootData>& GetRewardsOfSide(const PassStepEntity& step, PassTier side) {
    return side == PassTier::Free ? step.Free : step.Premium;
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
    const PassProgress position = GetProgress();
    const bool isReached = stepAfterLastClaim <= position.LastReachedStep;
    return {.Step = stepAfterLastClaim, .Points = isReached ? cost : position.Points, .Cost = cost};
}

int RewardTrack::FindLastClaimedStep() const {
    if (IsPremiumLocked()) return Saved.ReceivedFree;
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium);
}

void RewardTrack::SaveProgress() const {
    PassProgress position = GetProgress();
    Saved.CanGet = position.LastReachedStep;
    Saved.Level = position.CurrentStep;
    Saved.Progress = position.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, PassTier freeOrPremium) const {
    const bool isClaimed = step <= GetLastClaimedStep(freeOrPremium);
    return Utils::GetDisplayedRewards(GetRewardsOfSide(GetStep(step), freeOrPremium), isClaimed);
}

bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium) < GetProgress().LastReachedStep;
}

std::optional<int> RewardTrack::FindNextStepWithHeroOrPet(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PassTier::Premium), IsHeroOrPet)) return step;
    return std::nullopt;
}

std::string RewardTrack::FindClaimError(int step, PassTier freeOrPremium) const {
    if (step > GetProgress().LastReachedStep) return LockToast;
    if (step <= GetLastClaimedStep(freeOrPremium)) return "Got the reward";
    if (freeOrPremium == PassTier::Premium && IsPremiumLocked()) return NeedsPremium;
    if (step > GetLastClaimedStep(freeOrPremium) + 1) return "Need to claim the above reward";
    return "";
}

void RewardTrack::ClaimRewards(int step, PassTier freeOrPremium) const {
    const std::string problem = FindClaimError(step, freeOrPremium);
    const bool requiresAd = freeOrPremium == PassTier::Premium && !IsPremiumForSale();
    if (problem == NeedsPremium && !OfferPanel.empty()) OpenPanel(OfferPanel);
    else if (!problem.empty()) ShowToast(problem);
    else if (requiresAd)
        Rewards::ShowRewardedAd([this, step, freeOrPremium] { GrantRewards(step, freeOrPremium); }, "R_RewardEvent");
    else GrantRewards(step, freeOrPremium);
}

void RewardTrack::GrantRewards(int step, PassTier freeOrPremium) const {
    // If a new event period has started during the ad, the player has not reached this step in the new period. Then the
    // step must not be marked as claimed.
    const bool isSamePeriod = step <= GetProgress().LastReachedStep;
    int& lastClaimedStep = freeOrPremium == PassTier::Free ? Saved.ReceivedFree : Saved.ReceivedPremium;
    if (isSamePeriod) lastClaimedStep = step;
    Rewards::GrantAndShow(GetRewardsOfSide(GetStep(step), freeOrPremium), Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
