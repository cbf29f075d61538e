#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// The bonus that an artifact gives. LegendAbilityChance has no effect.
ENUM(ArtifactBuffType, ReduceTakeDamage, Crit, Hp, Damage, CritChance, Speed, BurnDamage, FreezingBonusDamage, Exp,
     HealOnUpLevel, Cooldown, LegendAbilityChance)

struct ArtifactEntity {
    int Id = 0;
    std::string ArtifactName;  // also the name of its picture
    RarityEquipment Rarity = RarityEquipment::Common;
    ArtifactBuffType BuffType = ArtifactBuffType::ReduceTakeDamage;
    float BaseValue = 0;
    float LevelUpValue = 0;
    int MaxLevel = 0;
    FIELDS(Id, ArtifactName, Rarity, BuffType, BaseValue, LevelUpValue, MaxLevel)

    // Returns the artifact's bonus at a level; 0.1 = 10 %. The bonus at level 0 is 0.
    float GetBonus(int level) const { return level == 0 ? 0 : BaseValue + LevelUpValue * float(level - 1); }
};

namespace Base {
extern Table<int, ArtifactEntity> Artifact;

// Returns the artifact that gives this bonus. Throws if it does not exist.
const ArtifactEntity& GetArtifact(ArtifactBuffType buff);
}  // namespace Base
