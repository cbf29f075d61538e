#pragma once
#include "save/player/Vip.h"

// Whether the player has an active subscription or the premium card. For members, buttons that normally cost an ad are
// free.
inline bool HasActiveMembership() { return Save::VipMember.IsActive() || Save::NewVipMember.IsBoughtPremium; }
