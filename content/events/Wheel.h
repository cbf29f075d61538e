#pragma once
#include "engine/Fields.h"

ENUM(WheelOfFortuneMissionType, Login, KillEnemy, StartBattle, GachaChest)
