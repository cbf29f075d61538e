#include "ui/events/pattern/PassRow.h"

#include "panels/rewards/UIRewardItem.h"

COMPONENT(PassRow)

void PassRow::onUpdateItem(int step) {
    index = step;
    RewardTrack::TrackPosition position = GetTrack().GetProgress();
    bool isReached = index <= position.LastReachedStep;
    txtLevel->SetText(std::to_string(index + 1));
    imgLevel->Grey = !isReached;
    objBot->SetActive(index + 1 < GetTrack().GetStepCount());

    // The progress to a step fills the lower half of the previous row and the upper half of the step's own row.
    float progress = float(position.LastReachedStep - index) + position.GetFraction();
    pgTop->Amount = isReached ? 1 : std::clamp(2 * progress + 1, 0.f, 1.f);
    pgBot->Amount = std::clamp(2 * progress, 0.f, 1.f);

    objOpen->SetActive(!GetTrack().RequiresPremiumPurchase(RewardTrack::PremiumSide));
    objClosed->SetActive(GetTrack().RequiresPremiumPurchase(RewardTrack::PremiumSide));
    ShowRewards(RewardTrack::FreeSide, isReached);
    ShowRewards(RewardTrack::PremiumSide, isReached);
}

void PassRow::ShowRewards(bool isFree, bool isReached) {
    bool isClaimed = GetTrack().GetClaimedStepCount(isFree) >= index;
    bool canClaim = isReached && !isClaimed;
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
