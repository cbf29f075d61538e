#pragma once
#include "engine/screen/Button.h"
#include "engine/world/Object.h"
#include "save/player/User.h"

// Whether the player has a ticket that goes in place of an ad.
inline bool HasFreeAdTicket() { return Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1); }

// The button on which that face stands then takes one, and no ad covers it before a second tap.
inline void MarkButtonAsIrreversible(Object& label) { label.FindInParents<Button>()->Takes = true; }
