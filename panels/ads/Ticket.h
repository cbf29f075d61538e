#pragma once
#include "engine/screen/Button.h"
#include "engine/world/Object.h"
#include "save/player/User.h"

// Whether the player has a ticket that can be spent instead of watching an ad.
inline bool HasFreeAdTicket() { return Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1); }

// Protects the button that contains `buttonOrChild` from accidental taps, because a tap spends a ticket. The button
// then accepts a tap only if the player has had time to see it.
inline void IgnoreAccidentalTapsOnButton(Object& buttonOrChild) {
    buttonOrChild.FindComponentInParents<Button>()->Takes = true;
}
