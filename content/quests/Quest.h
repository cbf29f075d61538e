#pragma once
#include "engine/Fields.h"

ENUM(QuestType, PassChapter, UpgradeEquipment, BuySilverChest, UpgradeHero, BuyGoldenChest, PassLevel)
ENUM(DailyQuestType, OpenChest, PlayBattle, DefeatEnemy, WatchAdsEnergy, UpgradeEquipment, Login, PlayPvp)
