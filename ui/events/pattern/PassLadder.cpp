// The list with the steps of a pass. Above the list are the progress to the next step, and the button that sells the
// premium rewards. Derived classes call ShowPass() and start the purchase.
#include "ui/events/pattern/PassLadder.h"

#include "engine/base/Format.h"
#include "panels/Membership.h"
#include "panels/ads/Ticket.h"
#include "panels/dialogs/ShowToast.h"
#include "services/store/PurchaseService.h"

void PassLadder::ShowPass(const RewardTrack& track) {
    shownTrack = &track;
    ShowProgress();
    ShowPremiumButtons();
    DarkenTitles();
    dsc->SetCount(track.GetStepCount());
    ScrollAfterPremiumPurchase();
}

void PassLadder::ShowProgress() {
    const RewardTrack& track = *shownTrack;
    const RewardTrack::PassProgress progress = track.GetProgress();
    const bool hasStepsLeft = progress.LastReachedStep < track.GetStepCount() - 1;
    const int nextStepNumber = progress.CurrentStep + 1;  // the indices start with 0, the displayed numbers with 1
    txtCaption->SetTerm(track.Caption, {progress.Cost});
    txtCaption->Owner().SetActive(hasStepsLeft);
    txtPrevLevel->SetText(std::to_string(nextStepNumber - 1));
    txtNextLevel->SetText(std::to_string(nextStepNumber));
    txtProgress->SetText(Format("{0}/{1}", progress.Points, progress.Cost));
    pgb->SetValue(progress.GetFraction());
    ShowProgressLineToFirstStep(progress);
}

// Fills the first half of the line from the start to the first step. The second half belongs to the row of this step,
// see PassRow::ShowProgressLine().
void PassLadder::ShowProgressLineToFirstStep(const RewardTrack::PassProgress& passProgress) {
    const bool hasReachedFirstStep = passProgress.LastReachedStep >= 0;
    const float filledHalves = 2 * passProgress.GetFraction();
    pgTitle->Amount = hasReachedFirstStep ? 1 : std::min(filledHalves, 1.f);
}

void PassLadder::ShowPremiumButtons() {
    const RewardTrack& track = *shownTrack;
    Object &buyButton = *objActive, &alreadyBoughtButton = *objActived;
    buyButton.SetActive(track.IsPremiumLocked());
    alreadyBoughtButton.SetActive(track.HasBoughtPremium());
    if (track.IsPremiumForSale()) txtPrice->SetText(PurchaseService::FormatPrice(track.Product));
    else ShowAdHint();
    objByAd->SetActive(!track.IsPremiumForSale() && !HasActiveMembership());
}

// Explains that the player gets each premium reward for an ad or for a free ticket.
void PassLadder::ShowAdHint() {
    const bool hasTicket = HasFreeAdTicket();
    imgByAd->SetPicture(hasTicket ? "Icon/FreeTicket" : "Icon/Ads");
    txtByAd->SetTerm(hasTicket ? "Event/Premium_By_Ticket" : "Event/Premium_By_Ad");
}

void PassLadder::DarkenTitles() {
    const RewardTrack& track = *shownTrack;
    const bool hasClaimedFreeReward = track.GetLastClaimedStep(PassTier::Free) >= 0;
    const bool hasClaimedPremiumReward = track.GetLastClaimedStep(PassTier::Premium) >= 0;
    objBlackTitleFree->SetActive(track.DarkensTitlesAfterClaim && hasClaimedFreeReward);
    objBlackTitlePremium->SetActive(track.DarkensTitlesAfterClaim && hasClaimedPremiumReward);
}

// After the player has bought the premium rewards, those of earlier steps can be claimed. Scrolls back to them.
void PassLadder::ScrollAfterPremiumPurchase() {
    const bool hasChanged = hadBoughtPremium != shownTrack->HasBoughtPremium();
    hadBoughtPremium = shownTrack->HasBoughtPremium();
    if (hasChanged) RunWhileActive(ScrollToNextClaim(), Segment::Real);
}

Routine PassLadder::ScrollToNextClaim() {
    co_await NextStep();  // wait for the layout of the list
    const int lastStep = shownTrack->GetStepCount() - 1;
    dsc->ScrollToEntry(std::clamp(shownTrack->FindLastClaimedStep(), 0, lastStep));
}

// Called when the player taps the button that says that the premium rewards are already bought.
void PassLadder::Actived() { ShowToast("You have run out of purchases"); }
