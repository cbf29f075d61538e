#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
const std::string NeedsPremium = "Need to active premium";
}

RewardTrack::TrackPosition RewardTrack::GetProgressForPoints(int totalPoints) const {
    int remaining = totalPoints;
    for (int step = 0; step < GetStepCount(); step++) {
        if (remaining < GetStepCost(step)) return {step - 1, step, std::max(remaining, 0), GetStepCost(step)};
        remaining -= GetStepCost(step);
    }
    int last = GetStepCount() - 1;
    return {last, last, GetStepCost(last), GetStepCost(last)};
}

RewardTrack::TrackPosition RewardTrack::GetProgressToNextClaim() const {
    int next = std::min(FindLastClaimedStep() + 1, GetStepCount() - 1);
    TrackPosition position = GetProgress();
    bool isReached = next <= position.LastReachedStep;
    return {position.LastReachedStep, next, isReached ? GetStepCost(next) : position.Points, GetStepCost(next)};
}

int RewardTrack::FindLastClaimedStep() const {
    return RequiresPremiumPurchase(PremiumSide) ? Saved.ReceivedFree
                                                : std::min(Saved.ReceivedFree, Saved.ReceivedPremium);
}

void RewardTrack::SaveProgress() const {
    TrackPosition position = GetProgress();
    Saved.CanGet = position.LastReachedStep;
    Saved.Level = position.CurrentStep;
    Saved.Progress = position.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, bool isFree) const {
    return Utils::GetDisplayedRewards(isFree ? GetStep(step).Free : GetStep(step).Premium,
                                      step <= GetClaimedStepCount(isFree));
}

bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium) < GetProgress().LastReachedStep;
}

int RewardTrack::FindNextHeroOrPetStep(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PremiumSide), IsHeroOrPet)) return step;
    return -1;
}

std::string RewardTrack::GetClaimErrorText(int step, bool isFree) const {
    if (step > GetProgress().LastReachedStep) return LockToast;
    if (step <= GetClaimedStepCount(isFree)) return "Got the reward";
    if (RequiresPremiumPurchase(isFree)) return NeedsPremium;
    if (step > GetClaimedStepCount(isFree) + 1) return "Need to claim the above reward";
    return "";
}

void RewardTrack::ClaimRewards(int step, bool isFree) const {
    std::string reason = GetClaimErrorText(step, isFree);
    if (reason == NeedsPremium && !OfferPanel.empty()) return UISceneLoader::S().LoadUI(OfferPanel);
    if (!reason.empty()) return ShowToast(reason);
    if (isFree || BoughtPremium) return GrantRewards(step, isFree);
    Rewards::ShowRewardedAd([this, step] { GrantRewards(step, PremiumSide); }, "R_RewardEvent");
}

void RewardTrack::GrantRewards(int step, bool isFree) const {
    // If a new event period has started during the ad, the player has not reached this step yet. The rewards of the new
    // period then remain claimable.
    if (step <= GetProgress().LastReachedStep) (isFree ? Saved.ReceivedFree : Saved.ReceivedPremium) = step;
    Rewards::GrantAndShow(isFree ? GetStep(step).Free : GetStep(step).Premium, Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
