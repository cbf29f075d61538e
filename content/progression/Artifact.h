#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// Nothing asks for the last one.
ENUM(ArtifactBuffType, ReduceTakeDamage, Crit, Hp, Damage, CritChance, Speed, BurnDamage, FreezingBonusDamage, Exp,
     HealOnUpLevel, Cooldown, LegendAbilityChance)

struct ArtifactEntity {
    int Id = 0;
    std::string ArtifactName;  // its picture
    RarityEquipment Rarity = RarityEquipment::Common;
    ArtifactBuffType BuffType = ArtifactBuffType::ReduceTakeDamage;
    float BaseValue = 0;
    float LevelUpValue = 0;
    int MaxLevel = 0;
    FIELDS(Id, ArtifactName, Rarity, BuffType, BaseValue, LevelUpValue, MaxLevel)

    // Its strength as a fraction; nothing at level 0.
    float GetStrength(int level) const { return level == 0 ? 0 : BaseValue + LevelUpValue * float(level - 1); }
};

namespace Base {
extern Table<int, ArtifactEntity> Artifact;

// The artifact that gives this buff.
const ArtifactEntity& GetArtifact(ArtifactBuffType buff);
}  // namespace Base
