#pragma once
#include "engine/base/Fields.h"

// Tags of routines that pause when the battle pauses.
ENUM(TimingTag, Update, Zone, Enemy, BattleFood, CountdownBF, SpawnBox, Player, NewHero, OpenChestBannerS, TitanMode,
     SelectAbility)
