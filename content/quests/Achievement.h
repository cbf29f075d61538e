#pragma once
#include "engine/Fields.h"

ENUM(AchievementType, OpenSilverChest, OpenGoldenChest, UpgradeEquipment, Login, OwnEquipment, UseCoin, UseDiamond,
     OwnHero, WatchAds, Win, Lose)
