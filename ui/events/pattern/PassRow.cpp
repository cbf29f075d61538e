#include "ui/events/pattern/PassRow.h"

#include "panels/rewards/UIRewardItem.h"

COMPONENT(PassRow);

void PassRow::onUpdateItem(int step) {
    index = step;
    const RewardTrack& track = GetTrack();
    const bool isReached = index <= track.GetProgress().LastReachedStep;
    const bool isPremiumLocked = track.RequiresPremiumPurchase(RewardTrack::PremiumSide);
    txtLevel->SetText(std::to_string(index + 1));
    imgLevel->Grey = !isReached;
    objOpen->SetActive(!isPremiumLocked);
    objClosed->SetActive(isPremiumLocked);
    ShowProgressLine(isReached);
    ShowRewards(RewardTrack::FreeSide, isReached);
    ShowRewards(RewardTrack::PremiumSide, isReached);
}

// The progress to a step fills the lower half of the previous row and the upper half of the step's own row.
void PassRow::ShowProgressLine(bool isReached) {
    const RewardTrack::TrackPosition position = GetTrack().GetProgress();
    const float progress = float(position.LastReachedStep - index) + position.GetFraction();
    const bool isLastStep = index + 1 >= GetTrack().GetStepCount();
    pgTop->Amount = isReached ? 1 : std::clamp(2 * progress + 1, 0.f, 1.f);
    pgBot->Amount = std::clamp(2 * progress, 0.f, 1.f);
    objBot->SetActive(!isLastStep);
}

void PassRow::ShowRewards(bool isFree, bool isReached) {
    const bool isClaimed = index <= GetTrack().GetLastClaimedStep(isFree);
    const bool canClaim = isReached && !isClaimed;
    Object& icons = isFree ? *freeContent : *premiumContent;
    UIRewardItem::ReplaceIcons(GetTrack().GetRewards(index, isFree), icons, RewardLook::NewFrame);
    for (UIRewardItem* icon : icons.FindComponentsInChildren<UIRewardItem>()) {
        icon->ShowCheck(isClaimed);
        icon->ShowLock(!isReached);
        icon->ShowLight(canClaim);
    }
    Object* claimHighlight = isFree ? objClaimFree : objClaimPremium;
    Object* claimedShade = isFree ? objBlackFree : objBlackPremium;
    claimHighlight->SetActive(canClaim);
    claimedShade->SetActive(isClaimed);
}
