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
    StepList().SetCount(track.GetStepCount());
    ScrollAfterPremiumPurchase();
}

// Shows the progress bar between two numbers: the step before the bar, and the step that the player reaches next.
void PassLadder::ShowProgress() {
    const RewardTrack& track = *shownTrack;
    const RewardTrack::PassProgress progress = track.GetProgress();
    const int nextStepNumber = progress.CurrentStep + 1;  // players count the steps from 1
    const bool hasStepsLeft = progress.LastReachedStep < track.GetStepCount() - 1;
    txtPrevLevel->SetText(std::to_string(nextStepNumber - 1));
    txtNextLevel->SetText(std::to_string(nextStepNumber));
    txtProgress->SetText(Format("{0}/{1}", progress.Points, progress.Cost));
    ProgressToNextStep().SetValue(progress.GetFraction());
    txtCaption->SetTerm(track.Caption, {progress.Cost});
    txtCaption->Owner().SetActive(hasStepsLeft);
    ShowProgressLineToFirstStep(progress);
}

// Fills the first half of the line from the start to the first step. The second half belongs to the row of this step,
// see PassRow::ShowProgressLine().
void PassLadder::ShowProgressLineToFirstStep(const RewardTrack::PassProgress& passProgress) {
    const bool hasReachedFirstStep = passProgress.LastReachedStep >= 0;
    const float filledHalves = 2 * passProgress.GetFraction();
    LineToFirstStep().Amount = hasReachedFirstStep ? 1 : std::min(filledHalves, 1.f);
}

// In some passes, the player buys all premium rewards together. In the others, each premium reward costs an ad.
void PassLadder::ShowPremiumButtons() {
    const RewardTrack& track = *shownTrack;
    const bool costsAds = !track.IsPremiumForSale();
    BuyButton().SetActive(track.IsPremiumLocked());
    AlreadyBoughtButton().SetActive(track.HasBoughtPremium());
    objByAd->SetActive(costsAds && !HasActiveMembership());  // members watch no ads
    if (costsAds) ShowAdHint();
    else txtPrice->SetText(PurchaseService::FormatPrice(track.Product));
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
    StepList().ScrollToEntry(std::clamp(shownTrack->FindLastClaimedStep(), 0, lastStep));
}

void PassLadder::ExplainThatPremiumIsBought() { ShowToast("You have run out of purchases"); }
