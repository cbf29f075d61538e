/*
 * Declares the mission types, an event that carries one of them, and the tables for Christmas,
 * which Seasonal.cpp defines.
 */
#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "content/seasonal/Difficulty.h"
#include "engine/base/Event.h"

ENUM(ChristmasMissionType, OpenChest, PlayBattle, DefeatEnemy, UpgradeEquipment, Login, PlayPvp, PlayChristmas)
EVENT(ClickGoOnChristmasMission, 135, ChristmasMissionType)
using ChristmasMissionEntity = MissionRow<ChristmasMissionType>;

namespace Base {
// Its rows also hold the tried hero's health and damage, unlike HalloweenMode.
extern Table<Difficulty, TryDifficultyEntity> ChristmasMode;
extern Table<int, ChristmasMissionEntity> ChristmasMission;
extern PassTable ChristmasPass;
extern PackageTable ChristmasExchange;
}  // namespace Base
