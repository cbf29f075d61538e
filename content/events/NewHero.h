#pragma once
#include "engine/Fields.h"

ENUM(NewHeroModeMissionType, PlayTitan, KillTitanByPlayer, KillPlayerByTitan, BecomeTitan, TopOne, OpenChest,
     PlayBattle, PlayPvp, UpgradeEquipment, DefeatEnemy, Login, OpenSChest, ConsumeDiamond, ConsumeCoin)
