#pragma once
#include "engine/Fields.h"

ENUM(DailyBossMissionType, OpenChest, PlayBattle, DefeatEnemy, UpgradeEquipment, Login, PlayPvp, PlayDailyBoss)
