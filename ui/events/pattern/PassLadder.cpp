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
    RewardTrack::TrackPosition position = track.GetProgress();
    txtCaption->SetTerm(track.Caption, {position.Cost});
    txtCaption->Owner().SetActive(position.LastReachedStep < track.GetStepCount() - 1);
    txtProgress->SetText(Format("{0}/{1}", position.Points, position.Cost));
    pgb->SetValue(position.GetFraction());
    txtPrevLevel->SetText(std::to_string(position.CurrentStep));
    txtNextLevel->SetText(std::to_string(position.CurrentStep + 1));

    bool canBuyPremium = track.BoughtPremium;
    objActive->SetActive(canBuyPremium && !track.HasBoughtPremium());
    objActived->SetActive(track.HasBoughtPremium());
    objByAd->SetActive(!canBuyPremium && !HasActiveMembership());
    imgByAd->SetPicture(HasFreeAdTicket() ? "Icon/FreeTicket" : "Icon/Ads");
    txtByAd->SetTerm(HasFreeAdTicket() ? "Event/Premium_By_Ticket" : "Event/Premium_By_Ad");
    if (canBuyPremium) txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(track.Product));

    pgTitle->Amount = position.LastReachedStep >= 0 ? 1 : std::min(2 * position.GetFraction(), 1.f);
    objBlackTitleFree->SetActive(track.ShadesTitles && track.GetClaimedStepCount(RewardTrack::FreeSide) >= 0);
    objBlackTitlePremium->SetActive(track.ShadesTitles && track.GetClaimedStepCount(RewardTrack::PremiumSide) >= 0);
    dsc->SetCount(track.GetStepCount());

    // After the player has bought the premium rewards, scrolls to the first of them that can be claimed.
    bool hasPremiumChanged = wasBought != track.HasBoughtPremium();
    wasBought = track.HasBoughtPremium();
    if (hasPremiumChanged) RunWhileActive(ScrollToLastClaimed(), Segment::Real);
}
