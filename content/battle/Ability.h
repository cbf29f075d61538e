#pragma once
#include "content/Stats.h"
#include "content/database/Table.h"

ENUM(AbilityStyle, Attack, Defense)
ENUM(RarityAbility, Common, Rare, Epic, Legendary)
ENUM(AbilityType, IncreaseDmgHero, IncreaseMaxHpHero, IncreaseNumberKnifeOut, IncreaseNumberKnifeIn, IncreaseSpeedKnife,
     Lighting, Bomb, Electricity, Xray, Shield, Meteorite = 11, Rocket, Emergency, Ice, ThrowKnife, Amulet, SubJutsu,
     Coin, Provision, AirBomb, Dead, Heal, ExplodeSword, IceMeteorite, IceBomb, BlackHole, Wisp, Giantization, Growth,
     IceThrowKnife, FireFoot, FireExplode, FireThrowKnife, Magnet = 40, IncreaseExp, IncreasePlayerSpeed, ClaimCoin,
     HealPercentHp, IncreaseSize, CooldownReduction, DamageReduction, IncreaseDuration, MaxEnergyBullet = 1000,
     ThorLightingRing, GokuKamehameha, SelenaWisp, IronmanLazer, WukongCyclone, BatmanBoomerang, ChristmasTree,
     HulkForce, GundamDrone, YasuoSlash, AngelJudgment, BlueSpace, TidalWaves, LightingBall, BatShuriken = 1120,
     StickWukong = 1122, MegaPunch, ThorForce = 1126, ShotGun = 1128, EnergyBlade = 1132, ShieldCaptain = 1138)

// The condition under which an ability or one of its evolutions is offered.
ENUM(AbilityNeed, Nothing,
     Never,              // never offered, because it has no effect in this battle
     MoreExp,            // the player has a bonus for experience
     Blades,             // blades rotate around the hero, all the time or while the hero is a giant
     NoPermanentBlades)  // the hero has no blades that would disappear after the hero's first giant form
struct AbilityEntity {
    // Index of the ability. Abilities below 1000 are offered at level-up. The signature ability of a hero has the index
    // 1000 + hero ID, and the ability of a main weapon 1100 + equipment ID.
    int Index = 0;
    AbilityType Type = AbilityType::IncreaseDmgHero;
    RarityAbility Rarity = RarityAbility::Common;
    int Max = 0;            // highest level
    int Unlock = 0;         // first zone where the ability is offered
    std::vector<int> Show;  // zones where the ability is offered
    float Delay = 0;        // seconds until the first use
    std::vector<AbilityUpData> Base;
    std::vector<AbilityUpData> LevelUp;  // change at each further level; the last entry repeats
    bool Replace = false;                // whether LevelUp sets the attribute instead of adding to it
    std::vector<int> Evolution;          // levels at which the player can choose an evolution
    std::vector<float> Cooldown;         // added to the cooldown factor by evolutions 0 to 2 and by the ultimate
    AbilityStyle Style = AbilityStyle::Attack;
    std::vector<int> SupportSupremeAbility;  // attack abilities that this ability can upgrade to their ultimate
    std::vector<float> CooldownSupremeAbility;
    bool MergeSkill = false;  // whether the ultimate merges this ability with the supporting ability
    AbilityNeed Need = AbilityNeed::Nothing;
    std::vector<AbilityNeed> BranchNeeds;  // conditions of the three evolutions; empty = no conditions
    FIELDS(Index, Type, Rarity, Max, Unlock, Show, Delay, Base, LevelUp, Replace, Evolution, Cooldown, Style,
           SupportSupremeAbility, CooldownSupremeAbility, MergeSkill, Need, BranchNeeds)

    // Whether the ability only gives coins or health once. Such abilities are offered when no other ability is left.
    bool HasOnlyInstantEffect() const { return Type == AbilityType::ClaimCoin || Type == AbilityType::HealPercentHp; }
    // Returns the change from `currentLevel` to the next level. Returns nullptr if no attribute changes.
    const AbilityUpData* FindNextLevelUpgrade(int currentLevel) const;
    // Returns the name of the ability's icon.
    std::string GetIconName() const;
    // Whether this ability can upgrade the attack ability `attackAbilityIndex` to its ultimate.
    bool IsContainSupreme(int attackAbilityIndex) const;
};

// All abilities of a battle mode, keyed by `Index`. The mode never offers an ability whose list of zones (`Show`) is
// empty.
class AbilityTable : public Table<int, AbilityEntity> {
public:
    explicit AbilityTable(const char* name) : Table(name, &AbilityEntity::Index) {}

    // Returns all abilities that can upgrade the attack ability `attackAbilityIndex` to its ultimate.
    std::vector<const AbilityEntity*> GetSupportSupremeAbilities(int attackAbilityIndex) const;
};

namespace Base {
extern AbilityTable Ability;            // for the campaign
extern AbilityTable AbilityTournament;  // for duels
extern AbilityTable AbilityTitan;
extern AbilityTable AbilityDailyBoss;
extern AbilityTable AbilityPvp;  // for the arena
extern AbilityTable AbilityBattleFood;
}  // namespace Base
