#pragma once
#include "engine/Fields.h"

ENUM(TitanMissionType, PlayTitan, KillTitanByPlayer, KillPlayerByTitan, BecomeTitan, TopOne)
