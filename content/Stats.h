#pragma once
#include "engine/base/Fields.h"

ENUM(Stat, None = -1, Hp, Dmg, RateCrit, DmgCrit, DmgNegate, SpeedRotation, SpeedMove, PerHp, PerDmg, Luck, Ability,
     Number)
ENUM(StarType, DmgMainSkill, LevelMainSkill, StartLevel, Hp, Dmg, MoveSpeed, Exp, Revival, ReduceDmg, DmgBurn,
     DmgFreeze)
ENUM(AbilityUp, Dmg, Speed, Number, Cooldown, Distance, Duration, Rate, Size, Freeze, Hp, Shield, Receive, Magnet, Exp,
     Coin, Heal, DmgReduction, CooldownReduction, IncreasePlayerSpeed)

// A stat of a piece of equipment, a pet or a fighter. The text format is "Dmg;12.5" (stat; value).
struct StatData {
    Stat Type = Stat::Hp;
    float Value = 0;
    bool operator==(const StatData&) const = default;

    // Increases the value by `increaseRatio`; 0.1 = 10 %.
    void IncreaseByRatio(float increaseRatio) { Value = (increaseRatio + 1) * Value; }
    void Bonus(float increaseRatio) { IncreaseByRatio(increaseRatio); }
    // Increases the value by a fraction of itself for each level. If `increasePerLevel` is 0.1, level 3 adds 30 %.
    void IncreaseByLevel(int level, float increasePerLevel) { Value += (float(level) * increasePerLevel) * Value; }
    void Calculator(int level, float increasePerLevel) { IncreaseByLevel(level, increasePerLevel); }
};
bool FromText(std::string_view text, StatData& result);
std::string ToText(const StatData& stat);

// The bonus that a star gives to a hero. The text format is "Hp;0.05" (stat; value).
struct StarData {
    StarType Type = StarType::DmgMainSkill;
    float Value = 0;
    bool operator==(const StarData&) const = default;
};
bool FromText(std::string_view text, StarData& result);
std::string ToText(const StarData& starBonus);

// An attribute of an ability, or the change of an attribute at a new level. The text format is "Cooldown;0.15"
// (attribute; value).
struct AbilityUpData {
    AbilityUp Type = AbilityUp::Dmg;
    float Value = 0;
    FIELDS(Type, Value)
    bool operator==(const AbilityUpData&) const = default;
};
bool FromText(std::string_view text, AbilityUpData& result);
std::string ToText(const AbilityUpData& attribute);
