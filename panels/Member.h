#pragma once
#include "save/store/Vip.h"

// Buttons that an ad pays for read "Free" for him: his subscription runs, or he has the premium card.
inline bool IsActiveMember() { return Save::VipMember.IsActive() || Save::NewVipMember.IsBoughtPremium; }
