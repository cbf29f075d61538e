#include "ui/events/pattern/PassRow.h"

#include "panels/rewards/UIRewardItem.h"

COMPONENT(PassRow)

void PassRow::onUpdateItem(int step) {
    index = step;
    RewardTrack::TrackPosition standing = GetTrack().GetProgress();
    bool isReached = index <= standing.LastReachedStep;
    txtLevel->SetText(std::to_string(index + 1));
    imgLevel->Grey = !isReached;
    objBot->SetActive(index + 1 < GetTrack().GetStepCount());

    // The way to a step runs through the lower half of the row before it and the upper half of its own.
    float beyond = float(standing.LastReachedStep - index) + standing.GetFraction();
    pgTop->Amount = isReached ? 1 : std::clamp(2 * beyond + 1, 0.f, 1.f);
    pgBot->Amount = std::clamp(2 * beyond, 0.f, 1.f);

    objOpen->SetActive(!GetTrack().RequiresPurchase(false));
    objClosed->SetActive(GetTrack().RequiresPurchase(false));
    ShowSide(true, isReached);
    ShowSide(false, isReached);
}

void PassRow::ShowSide(bool isFree, bool isReached) {
    bool isTaken = GetTrack().GetReceivedCount(isFree) >= index;
    bool isDue = isReached && !isTaken;
    Object& icons = isFree ? *freeContent : *premiumContent;
    UIRewardItem::ShowAll(GetTrack().GetRewards(index, isFree), icons, RewardLook::NewFrame);
    for (UIRewardItem* icon : icons.FindAllInChildren<UIRewardItem>()) {
        icon->ShowCheck(isTaken);
        icon->ShowLock(!isReached);
        icon->ShowLight(isDue);
    }
    (isFree ? objClaimFree : objClaimPremium)->SetActive(isDue);
    (isFree ? objBlackFree : objBlackPremium)->SetActive(isTaken);
}
