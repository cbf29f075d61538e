#pragma once
#include "engine/Fields.h"

ENUM(ChristmasMissionType, OpenChest, PlayBattle, DefeatEnemy, UpgradeEquipment, Login, PlayPvp, PlayChristmas)
