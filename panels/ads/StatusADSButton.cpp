#include "panels/ads/StatusADSButton.h"

#include "panels/Member.h"
#include "panels/ads/Ticket.h"
#include "save/player/General.h"

COMPONENT(StatusADSButton)

void StatusADSButton::Redraw() {
    bool isMember = IsActiveMember();
    adsImage->Owner().SetActive(!isMember);
    freeText->Owner().SetActive(isMember);
    if (defaultText) defaultText->Owner().SetActive(!isMember);
    bool hasTicket = HasTicket();
    if (hasTicket) MarkAsTaking(Owner());
    adsImage->SetPicture(hasTicket ? "Icon/FreeTicket" : "Icon/Ads");
}
