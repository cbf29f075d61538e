#pragma once
#include "save/player/Offers.h"

// The pack that stands beside it in the shop; nothing for an offer that stands alone.
std::optional<OfferType> FindPartnerPack(OfferType pack);
// The shop sells it: it has been made, is not sold out, and its time has not run out. Packs that stand side by side
// have no end there. The pass is on sale while it is on.
bool IsOnSale(OfferType type);
