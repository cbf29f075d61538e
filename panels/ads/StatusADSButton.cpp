#include "panels/ads/StatusADSButton.h"

#include "panels/Member.h"
#include "save/player/General.h"
#include "save/player/User.h"

COMPONENT(StatusADSButton)

void StatusADSButton::OnWake() {
    Listen(On::ChangeFreeADSTicket, &StatusADSButton::CheckButton);
    Listen(On::OnBuyVipMember, &StatusADSButton::CheckButton);
    Listen(On::OnADSPremium, &StatusADSButton::CheckButton);
}

void StatusADSButton::CheckButton() {
    bool isMember = IsActiveMember();
    adsImage->Owner().SetActive(!isMember);
    freeText->Owner().SetActive(isMember);
    if (defaultText) defaultText->Owner().SetActive(!isMember);
    adsImage->Set(Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1) ? "Icon/FreeTicket" : "Icon/Ads");
}
