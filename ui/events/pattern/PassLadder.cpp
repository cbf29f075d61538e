// The list with the steps of a pass. Above the list are the progress to the next step, and the button that sells the
// premium rewards. Derived classes call ShowPass() and start the purchase.
#include "ui/events/pattern/PassLadder.h"

#include "engine/base/Format.h"
#include "panels/Membership.h"
#include "panels/ads/Ticket.h"
#include "panels/dialogs/ShowToast.h"
#include "services/store/PurchaseService.h"

void PassLadder::ShowPass(const RewardTrack& track) {
    const bool hasPremiumChanged = HasPremiumChanged(track);
    shownTrack = &track;  // the description of the pass exists as long as the list is visible
    showsPremiumAsBought = track.HasBoughtPremium();
    ShowProgress();
    ShowPremiumButtons();
    DarkenTitles();
    StepList().SetCount(track.GetStepCount());
    // After the purchase of the premium rewards, the player can also claim those of earlier steps. Scrolls back to
    // them.
    if (hasPremiumChanged) RunWhileActive(ScrollToNextClaim(), Segment::Real);
}

bool PassLadder::HasPremiumChanged(const RewardTrack& track) const {
    const bool isFirstCall = !shownTrack;
    return !isFirstCall && track.HasBoughtPremium() != showsPremiumAsBought;
}

// Shows the progress bar between the numbers of two steps: the last reached one, and the next one. For example, 34
// points in a pass with 10 points per step look like this: 3 [4/10] 4.
void PassLadder::ShowProgress() {
    const RewardTrack& track = *shownTrack;
    const RewardTrack::PassProgress progress = track.GetProgress();
    const int nextStepNumber = progress.CurrentStep + 1;  // players count the steps from 1, and the code from 0
    const int previousStepNumber = progress.CurrentStep;
    const bool isLastStepReached = progress.LastReachedStep == track.GetStepCount() - 1;
    PreviousStepNumber().SetText(std::to_string(previousStepNumber));
    NextStepNumber().SetText(std::to_string(nextStepNumber));
    ProgressText().SetText(Format("{0}/{1}", progress.Points, progress.Cost));
    ProgressToNextStep().SetValue(progress.GetFraction());
    Caption().SetTerm(track.Caption, {progress.Cost});
    Caption().Owner().SetActive(!isLastStepReached);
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
    AdHint().SetActive(costsAds && !HasActiveMembership());  // members watch no ads
    if (costsAds) ShowAdHint();
    else PremiumPrice().SetText(PurchaseService::FormatPrice(track.Product));
}

// Explains that the player gets each premium reward for an ad or for a free ticket.
void PassLadder::ShowAdHint() {
    const bool hasTicket = HasFreeAdTicket();
    AdHintIcon().SetPicture(hasTicket ? "Icon/FreeTicket" : "Icon/Ads");
    AdHintText().SetTerm(hasTicket ? "Event/Premium_By_Ticket" : "Event/Premium_By_Ad");
}

void PassLadder::DarkenTitles() {
    const RewardTrack& track = *shownTrack;
    const bool hasClaimedFreeReward = track.GetLastClaimedStep(PassTier::Free) >= 0;
    const bool hasClaimedPremiumReward = track.GetLastClaimedStep(PassTier::Premium) >= 0;
    ShadeOfFreeTitle().SetActive(track.DarkensTitlesAfterClaim && hasClaimedFreeReward);
    ShadeOfPremiumTitle().SetActive(track.DarkensTitlesAfterClaim && hasClaimedPremiumReward);
}

// Puts the last claimed step at the top of the list, so that the player sees the next one below it.
Routine PassLadder::ScrollToNextClaim() {
    co_await NextStep();  // wait for the layout of the list
    const int lastStep = shownTrack->GetStepCount() - 1;
    StepList().ScrollToEntry(std::clamp(shownTrack->FindLastClaimedStep(), 0, lastStep));
}

void PassLadder::ShowSoldOutToast() {
    constexpr const char* textKey = "You have run out of purchases";
    ShowToast(textKey);
}
