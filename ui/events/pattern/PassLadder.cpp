#include "ui/events/pattern/PassLadder.h"

#include "engine/base/Format.h"
#include "panels/Membership.h"
#include "panels/ads/Ticket.h"
#include "panels/dialogs/ShowToast.h"
#include "services/store/PurchaseService.h"

void PassLadder::Actived() { ShowToast("You have run out of purchases"); }

Routine PassLadder::ScrollToLastClaimed() {
    co_await NextStep();  // wait for the layout of the list
    dsc->ScrollToRow(std::clamp(GetTrack().FindLastClaimedStep(), 0, GetTrack().GetStepCount() - 1));
}

void PassLadder::ShowPass(const RewardTrack& track) {
    shownTrack = &track;
    track.SaveProgress();
    ShowProgress();
    ShowPremiumButtons();
    dsc->SetCount(track.GetStepCount());
    // After the player has bought the premium rewards, scrolls to the first of them that can be claimed.
    const bool hasPremiumChanged = wasBought != track.HasBoughtPremium();
    wasBought = track.HasBoughtPremium();
    if (hasPremiumChanged) RunWhileActive(ScrollToLastClaimed(), Segment::Real);
}

void PassLadder::ShowProgress() {
    const RewardTrack& track = *shownTrack;
    const RewardTrack::TrackPosition position = track.GetProgress();
    const bool hasStepsLeft = position.LastReachedStep < track.GetStepCount() - 1;
    txtCaption->SetTerm(track.Caption, {position.Cost});
    txtCaption->Owner().SetActive(hasStepsLeft);
    txtProgress->SetText(Format("{0}/{1}", position.Points, position.Cost));
    pgb->SetValue(position.GetFraction());
    txtPrevLevel->SetText(std::to_string(position.CurrentStep));
    txtNextLevel->SetText(std::to_string(position.CurrentStep + 1));
    // The line to the first step has two halves. The second half belongs to the step's row.
    const bool hasReachedFirstStep = position.LastReachedStep >= 0;
    pgTitle->Amount = hasReachedFirstStep ? 1 : std::min(2 * position.GetFraction(), 1.f);
}

void PassLadder::ShowPremiumButtons() {
    const RewardTrack& track = *shownTrack;
    const bool canBuyPremium = track.BoughtPremium;
    objActive->SetActive(canBuyPremium && !track.HasBoughtPremium());
    objActived->SetActive(track.HasBoughtPremium());
    if (canBuyPremium) txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(track.Product));
    objByAd->SetActive(!canBuyPremium && !HasActiveMembership());
    imgByAd->SetPicture(HasFreeAdTicket() ? "Icon/FreeTicket" : "Icon/Ads");
    txtByAd->SetTerm(HasFreeAdTicket() ? "Event/Premium_By_Ticket" : "Event/Premium_By_Ad");
    objBlackTitleFree->SetActive(track.ShadesTitles && track.GetLastClaimedStep(RewardTrack::FreeSide) >= 0);
    objBlackTitlePremium->SetActive(track.ShadesTitles && track.GetLastClaimedStep(RewardTrack::PremiumSide) >= 0);
}
