#pragma once
#include "save/player/Vip.h"

// Whether the player is a member: his subscription runs, or he has the premium card. To members, buttons that an ad
// pays for read "Free".
inline bool HasActiveMembership() { return Save::VipMember.IsActive() || Save::NewVipMember.IsBoughtPremium; }
