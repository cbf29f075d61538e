#pragma once
#include "engine/Fields.h"

ENUM(LevelBF, Easy, Medium, Hard)
ENUM(PizzaMissionType, Login, KillEnemy, StartBattle, GachaChest)
