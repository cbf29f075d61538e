#include "ui/events/pattern/PassRow.h"

#include "panels/rewards/UIRewardItem.h"

COMPONENT(PassRow);

void PassRow::onUpdateItem(int newStep) {
    step = newStep;
    const RewardTrack& track = GetTrack();
    const bool isReached = step <= track.GetProgress().LastReachedStep;
    txtLevel->SetText(std::to_string(step + 1));
    imgLevel->Grey = !isReached;
    ShowProgressLine(isReached);
    UpdatePremiumLockIcon();
    ShowRewards(PassTier::Free, isReached);
    ShowRewards(PassTier::Premium, isReached);
}

// Shows the row's part of the line that connects the centers of all rows. The line grows from the center of the last
// reached row to the center of the next row.
void PassRow::ShowProgressLine(bool isReached) {
    const RewardTrack::PassProgress position = GetTrack().GetProgress();
    // Distance from the center of this row to the end of the line, in rows.
    const float distanceToEnd = float(position.LastReachedStep - step) + position.GetFraction();
    const bool isLastStep = step + 1 >= GetTrack().GetStepCount();
    Image &upperHalf = *pgTop, &lowerHalf = *pgBot;
    upperHalf.Amount = isReached ? 1 : std::clamp(2 * distanceToEnd + 1, 0.f, 1.f);
    lowerHalf.Amount = std::clamp(2 * distanceToEnd, 0.f, 1.f);
    objBot->SetActive(!isLastStep);
}

void PassRow::UpdatePremiumLockIcon() {
    const bool isLocked = GetTrack().IsPremiumLocked();
    objOpen->SetActive(!isLocked);
    objClosed->SetActive(isLocked);
}

void PassRow::ShowRewards(PassTier freeOrPremium, bool isStepReached) {
    const bool isFree = freeOrPremium == PassTier::Free;
    const bool isClaimed = step <= GetTrack().GetLastClaimedStep(freeOrPremium);
    const bool isUnclaimed = isStepReached && !isClaimed;
    Object& icons = isFree ? *freeContent : *premiumContent;
    UIRewardItem::ReplaceIcons(GetTrack().GetRewards(step, freeOrPremium), icons, RewardLook::NewFrame);
    for (UIRewardItem* icon : icons.FindComponentsInChildren<UIRewardItem>()) {
        icon->ShowCheck(isClaimed);
        icon->ShowLock(!isStepReached);
        icon->ShowLight(isUnclaimed);
    }
    Object& labelOfUnclaimedRewards = isFree ? *objClaimFree : *objClaimPremium;
    Object& shadeOfClaimedRewards = isFree ? *objBlackFree : *objBlackPremium;
    labelOfUnclaimedRewards.SetActive(isUnclaimed);
    shadeOfClaimedRewards.SetActive(isClaimed);
}
