// The rules of a pass. The player collects points to reach its steps, and claims the rewards of the steps in order.
// Each step has free and premium rewards, which are claimed separately.
#include "ui/events/spec/RewardTrack.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"

namespace {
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
    Saved.CanGet = progress.LastReachedStep;
    Saved.Level = progress.CurrentStep;
    Saved.Progress = progress.GetFraction();
    Save::MarkRecordsChanged();
}

std::vector<LootData> RewardTrack::GetRewards(int step, PassTier tier) const {
    const bool isClaimed = step <= GetLastClaimedStep(tier);
    return Utils::GetDisplayedRewards(GetRewardsOfTier(GetStep(step), tier), isClaimed);
}

// Premium rewards count even if the player has not bought them, because a tap on them opens the pop-up that sells them.
bool RewardTrack::HasUnclaimedReward() const {
    return std::min(Saved.ReceivedFree, Saved.ReceivedPremium) < GetProgress().LastReachedStep;
}

std::optional<int> RewardTrack::FindNextStepWithHeroOrPet(int afterStep) const {
    for (int step = afterStep + 1; step < GetStepCount(); step++)
        if (std::ranges::any_of(GetRewards(step, PassTier::Premium), IsHeroOrPet)) return step;
    return std::nullopt;
}

RewardTrack::ClaimStatus RewardTrack::GetClaimStatus(int step, PassTier tier) const {
    const int lastClaimedStep = GetLastClaimedStep(tier);
    if (step > GetProgress().LastReachedStep) return ClaimStatus::NotReached;
    if (step <= lastClaimedStep) return ClaimStatus::AlreadyClaimed;
    if (tier == PassTier::Premium && IsPremiumLocked()) return ClaimStatus::NeedsPremium;
    return step == lastClaimedStep + 1 ? ClaimStatus::CanClaim : ClaimStatus::NeedsPreviousStep;
}

void RewardTrack::ClaimRewards(int step, PassTier tier) const {
    const bool requiresAd = tier == PassTier::Premium && !IsPremiumForSale();
    switch (GetClaimStatus(step, tier)) {
        case ClaimStatus::CanClaim:
            if (requiresAd) Rewards::ShowRewardedAd([this, step, tier] { GrantRewards(step, tier); }, "R_RewardEvent");
            else GrantRewards(step, tier);
            break;
        case ClaimStatus::NeedsPremium:
            if (OfferPanel.empty()) ShowToast("Need to active premium");
            else OpenPanel(OfferPanel);
            break;
        case ClaimStatus::NotReached:
            ShowToast(LockToast);
            break;
        case ClaimStatus::AlreadyClaimed:
            ShowToast("Got the reward");
            break;
        case ClaimStatus::NeedsPreviousStep:
            ShowToast("Need to claim the above reward");
            break;
    }
}

void RewardTrack::GrantRewards(int step, PassTier tier) const {
    // If a new event period has started during an ad, the player still receives the rewards. But this step of the new
    // period is not reached yet, so it must not be marked as claimed.
    const bool isSamePeriod = step <= GetProgress().LastReachedStep;
    int& lastClaimedStep = tier == PassTier::Free ? Saved.ReceivedFree : Saved.ReceivedPremium;
    if (isSamePeriod) lastClaimedStep = step;
    Rewards::GrantAndShow(GetRewardsOfTier(GetStep(step), tier), Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
