#pragma once
#include "engine/Fields.h"

ENUM(RookieMissionType, Checkin, CompleteZone, OpenGoldenChest, KillEnemy, ConsumeCoin, ConsumeDiamond, CountArtifact,
     HaveRareEquipment, HaveEpicEquipment, EvolutionEquipment, UpgradeEquipment)
