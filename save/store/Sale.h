#pragma once
#include "save/player/Offers.h"

// Returns the offer that the shop shows side by side with this one, or nullopt.
std::optional<OfferType> FindPartnerPack(OfferType pack);
// Whether the shop sells the offer: it is unlocked, not sold out, and its time has not run out. Offers that are shown
// in pairs have no time limit. The battle pass is on sale during its event period.
bool IsOnSale(OfferType type);
