#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
const std::string NeedsPremium = "Need to active premium";

const std::vector<LootData>& GetRewardsOfSide(const PassStepEntity& step, PassSide side) {
    return side == PassSide::Free ? step.Free : step.Premium;
}
}  // namespace

RewardTrack::TrackPosition RewardTrack::GetProgressForPoints(int totalPoints) const {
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
    const TrackPosition position = GetProgress();
    const bool isReached = stepAfterLastClaim <= position.LastReachedStep;
    return {.Step = stepAfterLastClaim, .Points = isReached ? cost : position.Points, .Cost = cost};
}

int RewardTrack::FindLastClaimedStep() const {
    if (IsPremiumLocked()) return Saved.ReceivedFree;
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium);
}

void RewardTrack::SaveProgress() const {
    TrackPosition position = GetProgress();
    Saved.CanGet = position.LastReachedStep;
    Saved.Level = position.CurrentStep;
    Saved.Progress = position.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, PassSide side) const {
    const bool isClaimed = step <= GetLastClaimedStep(side);
    return Utils::GetDisplayedRewards(GetRewardsOfSide(GetStep(step), side), isClaimed);
}

bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium) < GetProgress().LastReachedStep;
}

std::optional<int> RewardTrack::FindNextHeroOrPetStep(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PassSide::Premium), IsHeroOrPet)) return step;
    return std::nullopt;
}

std::string RewardTrack::FindClaimProblem(int step, PassSide side) const {
    if (step > GetProgress().LastReachedStep) return LockToast;
    if (step <= GetLastClaimedStep(side)) return "Got the reward";
    if (side == PassSide::Premium && IsPremiumLocked()) return NeedsPremium;
    if (step > GetLastClaimedStep(side) + 1) return "Need to claim the above reward";
    return "";
}

void RewardTrack::ClaimRewards(int step, PassSide side) const {
    const std::string problem = FindClaimProblem(step, side);
    const bool requiresAd = side == PassSide::Premium && !IsPremiumForSale();
    if (problem == NeedsPremium && !OfferPanel.empty()) OpenPanel(OfferPanel);
    else if (!problem.empty()) ShowToast(problem);
    else if (requiresAd) Rewards::ShowRewardedAd([this, step, side] { GrantRewards(step, side); }, "R_RewardEvent");
    else GrantRewards(step, side);
}

void RewardTrack::GrantRewards(int step, PassSide side) const {
    // If a new event period has started during the ad, the player has not reached this step in the new period. Then the
    // step must not be marked as claimed.
    const bool isSamePeriod = step <= GetProgress().LastReachedStep;
    int& lastClaimedStep = side == PassSide::Free ? Saved.ReceivedFree : Saved.ReceivedPremium;
    if (isSamePeriod) lastClaimedStep = step;
    Rewards::GrantAndShow(GetRewardsOfSide(GetStep(step), side), Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
