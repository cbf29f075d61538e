/*
 * Defines the battle tables, each with its name and the member that keys its rows, and the small
 * lookups on them. The six ability tables share one row type, so the same ability index can be
 * looked up in the table of each battle mode.
 */
#include "content/battle/Ability.h"
#include "content/battle/AbilityChoice.h"
#include "content/battle/Drop.h"
#include "content/battle/Enemy.h"
#include "content/battle/Hero.h"
#include "content/battle/LevelUp.h"

namespace Base {
Table<int, EnemyEntity> Enemy{"Enemy", &EnemyEntity::Id};
Table<int, HeroEntity> Hero{"Hero", &HeroEntity::Id};
AbilityTable Ability{"Ability"};
AbilityTable AbilityTournament{"AbilityTournament"};
AbilityTable AbilityTitan{"TitanAbility"};
AbilityTable AbilityDailyBoss{"AbilityDailyBoss"};
AbilityTable AbilityPvp{"AbilityPvp"};
AbilityTable AbilityBattleFood{"AbilityBattleFood"};
Table<int, PickAbilityEntity> PickAbility{"PickAbility", &PickAbilityEntity::NumAttackAbilityOwned};
Table<int, AbilityExtraConfigEntity> AbilityExtraConfigTable{"AbilityExtraConfig", &AbilityExtraConfigEntity::ZoneId};
Table<int, DropGGEEntity> DropGGE{"DropGGE", &DropGGEEntity::Zone};
Table<int, ExpEntity> Exp{"Exp", &ExpEntity::Wave};
Table<int, LevelUpEntity> LevelUp{"LevelUp", &LevelUpEntity::Id};

// Takes size - 1 as the key of the last row, so zones must be numbered from 0 without gaps. With 5
// rows, zone 9 gets row 4.
const DropGGEEntity& GetZoneDrops(int zone) { return DropGGE[std::min(zone, DropGGE.size() - 1)]; }
}  // namespace Base

// Entry 0 is the change from level 1 to level 2, so `currentLevel` must be at least 1. With 3
// entries, level 2 gets entry 1, and level 7 gets entry 2.
const AbilityUpData* AbilityEntity::FindNextLevelUpgrade(int currentLevel) const {
    return LevelUp.empty() ? nullptr : &LevelUp[std::min(size_t(currentLevel), LevelUp.size()) - 1];
}

// Knife abilities have a separate icon for each number of knives.
std::string AbilityEntity::GetIconName() const {
    const std::string iconName = std::to_string(int(Type));
    const bool isKnifeAbility =
        Type == AbilityType::IncreaseNumberKnifeIn || Type == AbilityType::IncreaseNumberKnifeOut;
    // A knife ability without base values keeps the plain name. With a first value of 3, "2"
    // becomes "2_3".
    if (!isKnifeAbility || Base.empty()) return iconName;
    const int knifeCount = int(Base.front().Value);
    return iconName + "_" + std::to_string(knifeCount);
}

bool AbilityEntity::IsContainSupreme(int attackAbilityIndex) const {
    return std::ranges::count(SupportSupremeAbility, attackAbilityIndex) > 0;
}

std::vector<const AbilityEntity*> AbilityTable::GetSupportSupremeAbilities(int attackAbilityIndex) const {
    std::vector<const AbilityEntity*> supporters;
    for (auto& ability : *this)
        if (ability.IsContainSupreme(attackAbilityIndex)) supporters.push_back(&ability);
    return supporters;
}
