#pragma once
#include "engine/Fields.h"

ENUM(BingoMissionType, Login, KillEnemy, StartBattle, GachaChest)
ENUM(BingoType, Left, Down, Up, Right, LeftToDownRightDiagonalUP, LeftToDownRightDiagonalDown,
     RightToDownLeftDiagonalUP, RightToDownLeftDiagonalDown)
