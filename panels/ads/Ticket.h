#pragma once
#include "engine/screen/Button.h"
#include "engine/world/Object.h"
#include "save/player/User.h"

// Whether the player has a ticket that can be spent instead of watching an ad.
inline bool HasFreeAdTicket() { return Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1); }

// Marks the button that contains `buttonLabel` as irreversible, because a tap spends a ticket.
inline void MarkButtonAsIrreversible(Object& buttonLabel) {
    buttonLabel.FindComponentInParents<Button>()->Takes = true;
}
