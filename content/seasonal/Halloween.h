#pragma once
#include "engine/Fields.h"

ENUM(HalloweenMissionType, OpenChest, PlayBattle, DefeatEnemy, UpgradeEquipment, Login, PlayPvp, PlayHalloween)
