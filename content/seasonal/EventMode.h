#pragma once
#include "engine/Fields.h"

ENUM(EventModeID, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero)
