#pragma once
#include "save/player/Offers.h"

// It has been made, and is not sold out. The pass is on sale while it is on.
bool IsOnSale(OfferType type);
