#pragma once
#include "engine/screen/Button.h"
#include "engine/world/Object.h"
#include "save/player/User.h"

// Whether the player has a ticket that goes in place of an ad. Then the button on which that face stands takes one.
inline bool HasTicket(Object& face) {
    bool hasTicket = Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1);
    if (hasTicket) face.GetAbove<Button>()->Takes = true;
    return hasTicket;
}
