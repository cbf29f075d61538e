#include "ui/events/pattern/PassLadder.h"

#include "engine/base/Format.h"
#include "panels/Member.h"
#include "panels/ads/Ticket.h"
#include "panels/dialogs/Tell.h"
#include "services/store/PurchaseService.h"

void PassLadder::Actived() { Tell("You have run out of purchases"); }

Routine PassLadder::Scroll() {
    co_await NextStep();  // the list is laid out by then
    dsc->ScrollTo(std::clamp(Track().DealtWith(), 0, Track().Steps() - 1));
}

void PassLadder::Draw(const RewardTrack& track) {
    drawn = &track;
    track.Note();
    RewardTrack::Standing standing = track.Stand();
    txtCaption->SetTerm(track.Caption, {standing.Cost});
    txtCaption->Owner().SetActive(standing.Reached < track.Steps() - 1);
    txtProgress->SetText(Format("{0}/{1}", standing.Value, standing.Cost));
    pgb->SetValue(standing.Share());
    txtPrevLevel->SetText(std::to_string(standing.Next));
    txtNextLevel->SetText(std::to_string(standing.Next + 1));

    bool isSold = track.BoughtPremium;
    objActive->SetActive(isSold && !track.IsBought());
    objActived->SetActive(track.IsBought());
    objByAd->SetActive(!isSold && !IsActiveMember());
    imgByAd->SetPicture(HasTicket() ? "Icon/FreeTicket" : "Icon/Ads");
    txtByAd->SetTerm(HasTicket() ? "Event/Premium_By_Ticket" : "Event/Premium_By_Ad");
    if (isSold) txtPrice->SetText(PurchaseService::GetPrice(track.Product));

    pgTitle->Amount = standing.Reached >= 0 ? 1 : std::min(2 * standing.Share(), 1.f);
    objBlackTitleFree->SetActive(track.ShadesTitles && track.Received(true) >= 0);
    objBlackTitlePremium->SetActive(track.ShadesTitles && track.Received(false) >= 0);
    dsc->SetCount(track.Steps());

    // All premium rewards that he has passed are his now, the first one first.
    if (std::exchange(wasBought, track.IsBought()) != track.IsBought()) RunWhileActive(Scroll(), Segment::Real);
}
