/*
 * Chooses the labels by membership and the picture by ticket on each redraw. A member's icon gets
 * a picture too, but stays hidden.
 */
#include "panels/ads/StatusADSButton.h"

#include "panels/Membership.h"
#include "panels/ads/Ticket.h"
#include "save/player/General.h"

COMPONENT(StatusADSButton);

void StatusADSButton::Redraw() {
    bool isMember = HasActiveMembership();
    adsImage->Owner().SetActive(!isMember);
    freeText->Owner().SetActive(isMember);
    if (defaultText) defaultText->Owner().SetActive(!isMember);
    bool hasTicket = HasFreeAdTicket();
    if (hasTicket) IgnoreAccidentalTapsOnButton(Owner());
    adsImage->SetPicture(hasTicket ? "Icon/FreeTicket" : "Icon/Ads");
}
