// How the player claims the rewards of a pass, one step after the other.
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "ui/events/spec/RewardTrack.h"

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
            // The description of an event still exists after the ad, because it is never deleted.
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
    int& lastClaimedStep = tier == PassTier::Free ? Saved.ClaimedFreeStep : Saved.ClaimedPremiumStep;
    if (isSamePeriod) lastClaimedStep = step;
    const PassStepEntity& row = GetStep(step);
    Rewards::GrantAndShow(tier == PassTier::Free ? row.Free : row.Premium, Source);
    Save::MarkRecordsChanged();
    OnClaimed(step);
}
