#pragma once
#include "engine/Fields.h"

ENUM(ChestType, None = -1, Silver, Royal, RoyalS = 101, BannerS, HeroChest = 222)
