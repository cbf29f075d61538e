#include "ui/events/pattern/PassRow.h"

#include "panels/rewards/UIRewardItem.h"

COMPONENT(PassRow)

void PassRow::onUpdateItem(int step) {
    index = step;
    RewardTrack::Standing standing = Track().Stand();
    bool isReached = index <= standing.Reached;
    txtLevel->SetText(std::to_string(index + 1));
    imgLevel->Grey = !isReached;
    objBot->SetActive(index + 1 < Track().Steps());

    // The way to a step runs through the lower half of the row before it and the upper half of its own.
    float beyond = float(standing.Reached - index) + standing.Share();
    pgTop->Amount = isReached ? 1 : std::clamp(2 * beyond + 1, 0.f, 1.f);
    pgBot->Amount = std::clamp(2 * beyond, 0.f, 1.f);

    objOpen->SetActive(!Track().LacksPremium(false));
    objClosed->SetActive(Track().LacksPremium(false));
    ShowSide(true, isReached);
    ShowSide(false, isReached);
}

void PassRow::ShowSide(bool isFree, bool isReached) {
    bool isTaken = Track().Received(isFree) >= index;
    bool isDue = isReached && !isTaken;
    Object& icons = isFree ? *freeContent : *premiumContent;
    UIRewardItem::ShowAll(Track().Rewards(index, isFree), icons, RewardLook::NewFrame);
    for (UIRewardItem* icon : icons.FindAllInChildren<UIRewardItem>()) {
        icon->ShowCheck(isTaken);
        icon->ShowLock(!isReached);
        icon->ShowLight(isDue);
    }
    (isFree ? objClaimFree : objClaimPremium)->SetActive(isDue);
    (isFree ? objBlackFree : objBlackPremium)->SetActive(isTaken);
}
