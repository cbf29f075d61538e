#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/LevelUp.h"
#include "save/Tuning.h"

// Sets the player to the highest experience level, so that no level-up interrupts the battle.
inline void DisableLevelUps(Player& player) {
    size_t levels = BattleRules::GetCurrent().HasLevelUps ? Tuning().LevelUp.size() : Base::LevelUp.size();
    player.Level = int(levels) - 1;
}
