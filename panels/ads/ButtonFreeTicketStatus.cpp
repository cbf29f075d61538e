/*
 * Rebuilds the icon and the label on each redraw from the membership, the tickets and the label
 * for ads.
 */
#include "panels/ads/ButtonFreeTicketStatus.h"

#include "engine/device/Language.h"
#include "panels/Membership.h"
#include "panels/ads/Ticket.h"

void ButtonFreeTicketStatus::OnWake() {
    RecordView::OnWake();
    // The text's own translation key is the fallback as long as SetLabelForAd has set no text.
    defaultTerm = freeText->Term;
}

void ButtonFreeTicketStatus::SetLabelForAd(std::string text) {
    defaultText = std::move(text);
    Redraw();
}

void ButtonFreeTicketStatus::Redraw() {
    bool isMember = HasActiveMembership();
    bool hasTicket = HasFreeAdTicket();
    if (hasTicket) IgnoreAccidentalTapsOnButton(Owner());
    iconFreeTicket->Owner().SetActive(!isMember);
    iconFreeTicket->SetPicture(hasTicket ? "Icon/FreeTicket" : defaultSprite);

    std::string label = defaultText.empty() && !defaultTerm.empty() ? Tr(defaultTerm) : defaultText;
    // If freeTerm translates to "Free {0}" and the label is "Revive", a member sees "Free Revive"
    // and a player without a ticket sees "Revive".
    freeText->SetText(isMember || hasTicket ? Tr(freeTerm, label) : label);
}

COMPONENT(ButtonFreeTicketStatus);
