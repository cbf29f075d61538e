/*
 * Switches a button between its ad look and its free look when tickets or memberships change. The
 * three events share one handler, which reads the saved game anew and so needs nothing from the
 * event itself.
 */
#include "panels/StatusADSButton.h"

#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/Vip.h"

COMPONENT(StatusADSButton)

void StatusADSButton::OnWake() {
    Listen(On::ChangeFreeADSTicket, &StatusADSButton::CheckButton);
    Listen(On::OnBuyVipMember, &StatusADSButton::CheckButton);
    Listen(On::OnADSPremium, &StatusADSButton::CheckButton);
}

void StatusADSButton::CheckButton() {
    // Either kind of membership is enough.
    bool isMember = Save::VipMember.IsActive() || Save::NewVipMember.IsBoughtPremium;
    adsImage->Owner().SetActive(!isMember);
    freeText->Owner().SetActive(isMember);
    if (defaultText) defaultText->Owner().SetActive(!isMember);
    adsImage->Set(Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1) ? "Icon/FreeTicket" : "Icon/Ads");
}
