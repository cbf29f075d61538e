#pragma once
#include "save/player/Offers.h"

// Returns the offer that the shop shows next to this one, or nullopt if there is none.
std::optional<OfferType> FindPairedOffer(OfferType offerType);
// Whether the shop currently sells the offer. The offer must be unlocked and not sold out, and its time must not have
// run out. Offers that are shown in pairs have no time limit. The battle pass is sold during its event period.
bool IsOfferAvailable(OfferType offerType);
