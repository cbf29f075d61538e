#pragma once
#include "engine/Fields.h"

ENUM(ArtifactBuffType, ReduceTakeDamage, Crit, Hp, Damage, CritChance, Speed, BurnDamage, FreezingBonusDamage, Exp,
     HealOnUpLevel, Cooldown, LegendAbilityChance)
