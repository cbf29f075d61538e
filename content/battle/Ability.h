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

// What has to be there for an ability, or for one of its branches, to be dealt.
ENUM(AbilityNeed, Nothing,
     Never,    // it is of no use in this battle
     MoreExp,  // the player gets some on top
     Blades,   // turn around the hero now and then
     Form)     // of a giant, at whose end the hero loses no blades that he would have kept

// What a hero can do in a battle.
struct AbilityEntity {
    int Index = 0;  // below 1000 offered at level-up, 1000 + hero, 1100 + main weapon
    AbilityType Type = AbilityType::IncreaseDmgHero;
    RarityAbility Rarity = RarityAbility::Common;
    int Max = 0;            // highest level
    int Unlock = 0;         // the zone from which it is offered
    std::vector<int> Show;  // the zones in which it is offered
    float Delay = 0;        // seconds before it first acts
    std::vector<AbilityUpData> Base;
    std::vector<AbilityUpData> LevelUp;  // a step for each further level; the last one repeats
    bool Replace = false;                // a step sets its attribute instead of adding to it
    std::vector<int> Evolution;          // the levels at which an evolution falls due
    std::vector<float> Cooldown;         // added to the cooldown's factor by evolution 0 to 2, and by the ultimate
    AbilityStyle Style = AbilityStyle::Attack;
    std::vector<int> SupportSupremeAbility;  // the attack abilities that it lifts to their ultimate
    std::vector<float> CooldownSupremeAbility;
    bool MergeSkill = false;  // becomes its ultimate by merging with the supporter
    AbilityNeed Need = AbilityNeed::Nothing;
    std::vector<AbilityNeed> BranchNeeds;  // of its three branches; empty: none has any
    FIELDS(Index, Type, Rarity, Max, Unlock, Show, Delay, Base, LevelUp, Replace, Evolution, Cooldown, Style,
           SupportSupremeAbility, CooldownSupremeAbility, MergeSkill, Need, BranchNeeds)

    // Pays at once and teaches nothing: what is offered when nothing else is left.
    bool IsFiller() const { return Type == AbilityType::ClaimCoin || Type == AbilityType::HealPercentHp; }
    // What it gains by the next level from that one; the last step repeats. Nothing if it gains no number.
    const AbilityUpData* FindLevelUpStep(int level) const;
    // Its picture among the icons of abilities.
    std::string GetIconName() const;
    // Lifts that attack ability to its ultimate.
    bool IsContainSupreme(int index) const;
};

// The abilities that one mode of battle knows, by Index. It deals those that show a zone.
class AbilityTable : public Table<int, AbilityEntity> {
public:
    explicit AbilityTable(const char* name) : Table(name, &AbilityEntity::Index) {}

    // All that lift this attack ability to its ultimate.
    std::vector<const AbilityEntity*> GetSupportSupremeAbilities(int index) const;
};

namespace Base {
extern AbilityTable Ability;            // the campaign
extern AbilityTable AbilityTournament;  // the duel
extern AbilityTable AbilityTitan;
extern AbilityTable AbilityDailyBoss;
extern AbilityTable AbilityPvp;  // the arena
extern AbilityTable AbilityBattleFood;
}  // namespace Base
