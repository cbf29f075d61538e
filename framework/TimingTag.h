#pragma once
#include "engine/base/Fields.h"

// What runs under one of these stands still whenever the battle does.
ENUM(TimingTag, Update, Zone, Enemy, BattleFood, CountdownBF, SpawnBox, Player, NewHero, OpenChestBannerS, TitanMode,
     SelectAbility)
