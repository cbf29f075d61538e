#pragma once
#include "save/player/Vip.h"

// Whether the player has an active subscription or the premium card. These players do not have to watch ads for
// rewards.
inline bool HasActiveMembership() { return Save::VipMember.IsActive() || Save::NewVipMember.IsBoughtPremium; }
