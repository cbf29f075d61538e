#pragma once
#include "engine/Fields.h"

ENUM(OfferType, None = -1, Starter, BattlePass, Supreme, Ultimate, Key1, Key2, RedDragon, BlueDragon, Vip, MemberVIP,
     GrowthPack_1, GrowthPack_2)
