#include "ui/events/pattern/PassLadder.h"

#include "engine/base/Format.h"
#include "panels/Membership.h"
#include "panels/ads/Ticket.h"
#include "panels/dialogs/ShowToast.h"
#include "services/store/PurchaseService.h"

void PassLadder::Actived() { ShowToast("You have run out of purchases"); }

Routine PassLadder::ScrollToLastClaimed() {
    co_await NextStep();  // the list is laid out by then
    dsc->ScrollTo(std::clamp(GetTrack().FindLastClaimedStep(), 0, GetTrack().GetStepCount() - 1));
}

void PassLadder::ShowTrack(const RewardTrack& track) {
    shownTrack = &track;
    track.SaveProgress();
    RewardTrack::TrackPosition standing = track.GetProgress();
    txtCaption->SetTerm(track.Caption, {standing.Cost});
    txtCaption->Owner().SetActive(standing.LastReachedStep < track.GetStepCount() - 1);
    txtProgress->SetText(Format("{0}/{1}", standing.Points, standing.Cost));
    pgb->SetValue(standing.GetFraction());
    txtPrevLevel->SetText(std::to_string(standing.CurrentStep));
    txtNextLevel->SetText(std::to_string(standing.CurrentStep + 1));

    bool isSold = track.BoughtPremium;
    objActive->SetActive(isSold && !track.HasPremium());
    objActived->SetActive(track.HasPremium());
    objByAd->SetActive(!isSold && !HasActiveMembership());
    imgByAd->SetPicture(HasFreeAdTicket() ? "Icon/FreeTicket" : "Icon/Ads");
    txtByAd->SetTerm(HasFreeAdTicket() ? "Event/Premium_By_Ticket" : "Event/Premium_By_Ad");
    if (isSold) txtPrice->SetText(PurchaseService::GetPrice(track.Product));

    pgTitle->Amount = standing.LastReachedStep >= 0 ? 1 : std::min(2 * standing.GetFraction(), 1.f);
    objBlackTitleFree->SetActive(track.ShadesTitles && track.GetReceivedCount(true) >= 0);
    objBlackTitlePremium->SetActive(track.ShadesTitles && track.GetReceivedCount(false) >= 0);
    dsc->SetCount(track.GetStepCount());

    // All premium rewards that he has passed are his now, the first one first.
    if (std::exchange(wasBought, track.HasPremium()) != track.HasPremium())
        RunWhileActive(ScrollToLastClaimed(), Segment::Real);
}
