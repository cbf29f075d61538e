#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
const std::string NeedsPremium = "Need to active premium";
}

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

RewardTrack::TrackPosition RewardTrack::GetProgressToNextClaim() const {
    const int nextClaim = std::min(FindLastClaimedStep() + 1, GetStepCount() - 1);
    const int cost = GetStepCost(nextClaim);
    const TrackPosition position = GetProgress();
    const bool isReached = nextClaim <= position.LastReachedStep;
    return {.LastReachedStep = position.LastReachedStep,
            .CurrentStep = nextClaim,
            .Points = isReached ? cost : position.Points,
            .Cost = cost};
}

int RewardTrack::FindLastClaimedStep() const {
    if (RequiresPremiumPurchase(PremiumSide)) return Saved.ReceivedFree;
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium);
}

void RewardTrack::SaveProgress() const {
    TrackPosition position = GetProgress();
    Saved.CanGet = position.LastReachedStep;
    Saved.Level = position.CurrentStep;
    Saved.Progress = position.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, bool isFree) const {
    const bool isClaimed = step <= GetLastClaimedStep(isFree);
    return Utils::GetDisplayedRewards(isFree ? GetStep(step).Free : GetStep(step).Premium, isClaimed);
}

bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium) < GetProgress().LastReachedStep;
}

std::optional<int> RewardTrack::FindNextHeroOrPetStep(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PremiumSide), IsHeroOrPet)) return step;
    return std::nullopt;
}

std::string RewardTrack::FindClaimProblem(int step, bool isFree) const {
    if (step > GetProgress().LastReachedStep) return LockToast;
    if (step <= GetLastClaimedStep(isFree)) return "Got the reward";
    if (RequiresPremiumPurchase(isFree)) return NeedsPremium;
    if (step > GetLastClaimedStep(isFree) + 1) return "Need to claim the above reward";
    return "";
}

void RewardTrack::ClaimRewards(int step, bool isFree) const {
    const std::string problem = FindClaimProblem(step, isFree);
    const bool requiresAd = !isFree && !BoughtPremium;
    if (problem == NeedsPremium && !OfferPanel.empty()) UISceneLoader::S().LoadUI(OfferPanel);
    else if (!problem.empty()) ShowToast(problem);
    else if (requiresAd) Rewards::ShowRewardedAd([this, step] { GrantRewards(step, PremiumSide); }, "R_RewardEvent");
    else GrantRewards(step, isFree);
}

void RewardTrack::GrantRewards(int step, bool isFree) const {
    // If a new event period has started during the ad, the player has not reached this step yet. The rewards of the new
    // period then remain claimable.
    const bool isSamePeriod = step <= GetProgress().LastReachedStep;
    int& lastClaimedStep = isFree ? Saved.ReceivedFree : Saved.ReceivedPremium;
    if (isSamePeriod) lastClaimedStep = step;
    Rewards::GrantAndShow(isFree ? GetStep(step).Free : GetStep(step).Premium, Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
