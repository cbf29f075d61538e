// Simulates fights to check that each evolution of an ability has the effects that its card promises.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/Pickup.h"
#include "content/Content.h"
#include "content/Loot.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "tests/support/Templates.h"

namespace {
using enum AbilityType;
using EvolutionList = std::vector<int>;
constexpr int StepsPerSecond = 60, UltimateIndex = int(Ultimate);
constexpr int IcyBombs = 0, FieryLetters = 0, LargerFire = 2;  // evolutions with special rules in the tests below

// Measured effects. Each value is a sum over all updates of a fight and over all enemies.
enum EffectType {
    Damage,
    Freezes,
    Stuns,
    Burns,
    Slows,
    Pushes,
    ExtraSpeed,
    FastKnives,
    ExtraSize,
    Heals,
    Shielded,
    Collects,
    ObjectSize,
    EffectCount
};
struct Outcome {
    std::array<float, EffectCount> Totals{};
    std::map<std::string, float> ObjectSizes;  // sum of the sizes of all objects in the scene, for each template
    bool operator==(const Outcome&) const = default;
};

enum class Opponents {
    Crowd,          // immortal enemies around the hero
    KillableCrowd,  // like Crowd, but enemies can be killed and are replaced
    Boss,           // a single boss in front of the hero
    MovingBoss,     // a boss whose distance to the hero changes
    DistantEnemy,   // an enemy at the maximum spawn distance
};

enum class AbilitySet {
    OnlyTested,  // only the tested ability
    WithOthers,  // the tested ability and all abilities that affect it
    OnlyOthers   // only the other abilities
};

struct Fight {
    AbilityType Type;
    EvolutionList Evolutions;
    Opponents Enemies = Opponents::Crowd;
    float DurationFactor = 1;  // multiplies the duration of effects
    AbilitySet Learned = AbilitySet::OnlyTested;
    auto operator<=>(const Fight&) const = default;
};

// Rules of the campaign. Nuclear bombs hit all normal enemies in the scene.
class TestRules : public BattleRules {
    void ApplyNuclearExplosion(DamageData damage) override {
        for (Enemy* enemy : World::GetScene().FindComponentsInChildren<Enemy>())
            if (enemy->Entity->Rarity == MonsterRarity::Normal) enemy->Hit(damage);
    }
};

// Returns the abilities that a player with this ability usually has as well: its support abilities, shorter cooldowns,
// and an attack of the hero or weapon.
std::vector<const AbilityEntity*> GetOtherAbilities(const AbilityEntity& card) {
    auto others = Base::Ability.GetSupportSupremeAbilities(card.Index);
    if (card.Type != CooldownReduction) AddIfMissing(others, &Base::Ability[int(CooldownReduction)]);
    bool isHeroAbility = card.Index >= Constant::HeroAbilityMin && card.Index < Constant::HeroAbilityMax;
    others.push_back(&Base::Ability[int(isHeroAbility ? ShotGun : MaxEnergyBullet)]);
    return others;
}

// Simulates a fight of a hero with fully learned abilities.
class FightSimulation {
public:
    explicit FightSimulation(const Fight& fight) : fight(fight), ability(Base::Ability[int(fight.Type)]) {
        SeedRandomGenerators(7);
        World::ReplaceScene("trial");
        World::GetScene().AddChild("camera").AddComponent<Camera>();
        World::GetScene().AddChild("pickups").AddComponent<Pickups>();
        World::GetScene().AddChild("rules").AddComponent<TestRules>();
        SpawnHero();
        if (IsAgainstBoss()) positions = {{2.6f, 0}};
        else if (fight.Enemies == Opponents::DistantEnemy) positions = {{Tuning().RadiusSpawnEnemy.Y, 0}};
        else
            for (int i = 0; i < 24; i++)  // positions on a spiral that is denser close to the hero
                positions.push_back(Point() + Direction::FromDegrees(137.5f * float(i)) * (.8f + .24f * float(i)));
        enemies.resize(positions.size());
    }
    ~FightSimulation() { World::ReplaceScene("empty"); }

    Outcome Run(int seconds) {
        for (int step = 0; step < seconds * StepsPerSecond; step++) {
            PrepareStep(step);
            StepWorld();
            for (size_t i = 0; i < enemies.size(); i++) RecordEnemy(*enemies[i], positions[i]);
            RecordHero();
            if (step % 6 == 0) RecordScene();
        }
        return outcome;
    }

private:
    bool IsAgainstBoss() const { return fight.Enemies == Opponents::Boss || fight.Enemies == Opponents::MovingBoss; }

    void SpawnHero() {
        hero = Template::Find("Prefabs/Player")->Instantiate(World::GetScene()).GetComponent<Player>();
        hero->Set();
        if (int skin = ability.Index - Constant::HeroAbilityMin; Base::Hero.Find(skin)) hero->SetSkin(skin);
        hero->RateCrit = 0;
        hero->DmgCrit = 300;  // makes critical hits visible in the total damage
        hero->Level = int(Tuning().LevelUp.size()) - 1;
        hero->GetComponent<Body>()->SetEnabled(false);
        hero->GetComponent<ApplyAbility>()->DurationFactor = fight.DurationFactor;
        for (int evolution : fight.Evolutions) hero->LearntAbilities.AcceptEvolution(ability.Index, evolution);
        if (fight.Type == BlueSpace && fight.Enemies != Opponents::KillableCrowd)
            hero->LearntAbilities.AbilityMerged[int(Electricity)] = Base::Ability[int(Electricity)];
        if (fight.Learned != AbilitySet::OnlyOthers) LearnAllLevels(ability);
        if (fight.Learned == AbilitySet::OnlyTested) return;
        for (auto* other : GetOtherAbilities(ability)) {
            // The ultimate of this ability leaves flames. Enemies ignore other hits for a moment after a flame. The
            // hero learns all evolutions here, so that the tests include this case.
            if (other->Type == MaxEnergyBullet)
                for (int evolution = 0; evolution <= UltimateIndex; evolution++)
                    hero->LearntAbilities.AcceptEvolution(other->Index, evolution);
            LearnAllLevels(*other);
        }
    }
    void LearnAllLevels(const AbilityEntity& card) const {
        for (int level = int(card.Evolution.size()); level < card.Max; level++)
            hero->GetComponent<ApplyAbility>()->AddOrLevelUpAbility(card);
    }

    // Restores positions and health, and triggers the events to which some abilities respond.
    void PrepareStep(int step) {
        for (size_t i = 0; i < positions.size(); i++) {
            if (!enemies[i] || enemies[i]->IsDead()) enemies[i] = Spawn(positions[i]);
            enemies[i]->Owner().Position = positions[i];
            if (fight.Enemies != Opponents::KillableCrowd) enemies[i]->SetHp(enemies[i]->MaxHp);
            health[enemies[i]] = enemies[i]->Hp;
        }
        MoveHero(step);
        hero->SetHp(hero->MaxHp / 2);
        if (fight.Type == Amulet && step % StepsPerSecond == 0) hero->Hit({.Agent = ObjectTag::Enemy, .Value = 1});
        if (fight.Type == Dead && step % 10 == 0)
            On::KillEnemy.Post({.Position = positions[size_t(step / 10) % positions.size()]});
        if (fight.Type == AbilityType::BlackHole && step % StepsPerSecond == 0) SpawnOrb();
    }

    // Moves the hero in circles, or lets it walk on the spot towards a single enemy. The healing ability requires a
    // hero who stands still.
    void MoveHero(int step) {
        if (fight.Type == Heal) return;
        bool isCrowd = fight.Enemies == Opponents::Crowd || fight.Enemies == Opponents::KillableCrowd;
        bool movesInCircles = isCrowd || fight.Type == Bomb || fight.Type == FireFoot;
        hero->SteerDirection = Direction::FromDegrees(movesInCircles ? 90 + 1.5f * float(step) : 0);
        // The larger radius moves some enemies out of reach of this ability's rays.
        float radius = fight.Type == IronmanLazer ? 4.5f : 2.5f;
        hero->Owner().Position = Point() + Direction::FromDegrees(1.5f * float(step)) * (movesInCircles ? radius : 0);
        if (fight.Enemies == Opponents::MovingBoss)
            hero->Owner().Position.X = 2.5f * std::sin(float(step) / StepsPerSecond);
    }

    Enemy& Spawn(Point position) const {
        constexpr int normalEnemy = 0, firstBoss = 20;
        int id = IsAgainstBoss() ? firstBoss : normalEnemy;
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/" + std::to_string(id)), World::GetScene());
        enemy.Entity = &Base::Enemy[id];
        enemy.HpBonus = fight.Enemies == Opponents::KillableCrowd ? 0 : 1000;
        enemy.Owner().SetWorldPosition(position);
        enemy.Set();
        enemy.SetEnabled(false);  // the enemy can be hit, but does not act
        return enemy;
    }

    void SpawnOrb() {
        auto& orb = *Pool::Spawn<Pickup>(*Template::Find("Prefabs/Item/Exp1"), World::GetScene());
        orb.Range = 0;
        orb.StartDrop({}, {});
        orbs.push_back(&orb);
    }

    void RecordEnemy(const Enemy& enemy, Point position) {
        outcome.Totals[Damage] += health[&enemy] - enemy.Hp;
        outcome.Totals[Freezes] += enemy.IsFrozen();
        outcome.Totals[Stuns] += enemy.IsStunned();
        outcome.Totals[Burns] += enemy.IsBurning();
        // Ignores the short slow that each hit causes.
        outcome.Totals[Slows] += enemy.SpeedMove < enemy.SpeedMove.Base * .6f;
        outcome.Totals[Pushes] += Distance(enemy.Position(), position);
    }

    void RecordHero() {
        outcome.Totals[ExtraSpeed] += hero->SpeedMove - hero->SpeedMove.Base;
        outcome.Totals[FastKnives] += hero->knifeOut->Speed > hero->RotateSpeed.Base;
        outcome.Totals[ExtraSize] += hero->Size - 1;
        outcome.Totals[Heals] += std::max(0.f, hero->Hp - hero->MaxHp / 2);
        outcome.Totals[Collects] = float(std::ranges::count(orbs, nullptr, &Ref<Pickup>::Get));
    }

    void RecordScene() {
        for (auto& object : World::GetScene().Children())
            outcome.ObjectSizes[object->Name] += std::abs(object->Scale.X * object->Scale.Y);
        outcome.Totals[Shielded] += bool(hero->content->Find("bubble"));
    }

    Fight fight;
    const AbilityEntity& ability;
    Player* hero = nullptr;
    std::vector<Point> positions;
    std::vector<Ref<Enemy>> enemies;
    std::map<const Enemy*, float> health;  // health of each enemy at the start of the update
    std::vector<Ref<Pickup>> orbs;
    Outcome outcome;
};

// The effect that the card of an evolution promises.
struct Promise {
    Promise(EffectType effect) : Effect(effect) {}
    Promise(const char* templateName) : Effect(ObjectSize), ObjectName(std::strchr(templateName, '/') + 1) {}
    EffectType Effect;
    std::string ObjectName;  // name of a template whose objects become more or larger
};
struct Card {
    AbilityType Type;
    std::vector<Promise> Promises;  // one for each evolution, including the ultimate
    float MaxFrozenShare = .3f;     // maximum share of the time that a boss is frozen
};
const Card cards[] = {
    {Lighting, {Stuns, Damage, Damage, Damage}},
    {Bomb, {Freezes, "Ability/Bang", Burns, "Ability/Bomb_Gama"}},
    {Electricity, {Pushes, Damage, Stuns, Damage}},
    {Xray, {Freezes, "Xray/Gold", Pushes, Damage}},
    {Meteorite, {Freezes, Damage, Damage, "Meteorite/Fire"}},
    {Rocket, {Damage, Burns, Damage, "Rocket/Fire"}},
    {Ice, {Slows, Damage, Pushes, Damage}},
    {ThrowKnife,
     {"Sword/Trail", Freezes, Damage, Damage},
     .4f},  // higher, because hunting swords return to a single enemy
    {SubJutsu, {Damage, Freezes, "Scarecrow/Plain", Damage}},
    {AirBomb, {Damage, "AirBomb/Mine", "AirBomb/Plane", "AirBomb/Nuclear"}},
    {ExplodeSword, {Freezes, "Sword/Trail", Damage, Damage}},
    {AbilityType::BlackHole, {Damage, Damage, Collects, "BlackHole/Collapse"}},
    {Wisp, {Damage, Damage, Burns, Damage}},
    {FireFoot, {ExtraSpeed, "Fire/Step", "Fire/Step", Damage}},
    {FireExplode, {Damage, Damage, Burns, "Fire/Ground"}},

    {AbilityType::Shield, {ExtraSpeed, Shielded, Damage}},
    {Amulet, {"Amulet/Ward", ExtraSpeed, FastKnives}},
    {Provision, {"Prefabs/Ark", "Prefabs/Ark", "Prefabs/Ark"}},
    {Dead, {Slows, Burns, Damage}},
    {Heal, {Pushes, Heals, ExtraSize}},
    {Giantization, {ExtraSpeed, Damage, FastKnives}},

    {MaxEnergyBullet, {Damage, Damage, Damage, Damage}},
    {ThorLightingRing, {Damage, "Storm/Ring", Damage, "Storm/Bolt"}},
    {GokuKamehameha, {Burns, Damage, Slows, Damage}},
    {SelenaWisp, {"Dance/Free", "Dance/Flame", Damage, Damage}},
    {IronmanLazer, {Damage, "Lens/Ray", Slows, Damage}},
    {WukongCyclone, {Burns, Stuns, ExtraSpeed, Damage}},
    {BatmanBoomerang, {"Mail/Ash", Damage, "Mail/Ash", Damage}},
    {ChristmasTree, {Freezes, Damage, "Fir/Fire", Damage}, .6f},  // higher, because there are always trees in the scene
    {HulkForce, {Damage, Damage, Stuns, Damage}},
    {GundamDrone, {Damage, Damage, Slows, Damage}},
    {YasuoSlash, {Damage, Damage, Stuns, Damage}},
    {AngelJudgment, {Damage, Damage, Damage, Damage}},
    {BlueSpace, {Damage, Freezes, Burns, Damage}, .68f},  // higher, because each freeze lasts a second
    {TidalWaves, {"Surf/Wave", Damage, Damage, Stuns}},
    {LightingBall, {Stuns, Damage, Damage, Damage}},

    {BatShuriken, {Damage, Damage, Damage, Damage}},
    {StickWukong, {Damage, Damage, Freezes, Damage}},
    {MegaPunch, {Damage, Pushes, Damage, Damage}},
    {ThorForce, {Damage, Damage, Stuns, Damage}},
    {ShotGun, {Damage, Damage, Damage, Damage}},
    {EnergyBlade, {Freezes, Damage, Damage, "Furnace/Bird"}},
    {ShieldCaptain, {"Captain/Plain", "Captain/Flame", Freezes, Damage}},
};

void LoadGameData() {
    EXPECT_TRUE(LoadContent("assets/tables").empty());
    LoadBattleTemplates();
    LoadScreens();
}

class EvolutionTest : public testing::TestWithParam<Card> {
protected:
    EvolutionTest() { LoadGameData(); }

    static constexpr int Seconds = 24;
    const Outcome& GetOutcome(const EvolutionList& evolutions, Opponents opponents = Opponents::Crowd,
                              float durationFactor = 1) {
        return GetCachedOutcome({GetParam().Type, evolutions, opponents, durationFactor});
    }
    const Outcome& GetCachedOutcome(const Fight& fight) {
        if (!outcomes.contains(fight)) outcomes[fight] = FightSimulation(fight).Run(Seconds);
        return outcomes[fight];
    }

    static float GetAmount(const Promise& promise, Outcome outcome) {
        return promise.Effect == ObjectSize ? outcome.ObjectSizes[promise.ObjectName] : outcome.Totals[promise.Effect];
    }

    void ExpectNoWeaker(EvolutionList evolutions, int evolution) {
        AbilityType type = GetParam().Type;
        if (type == Bomb && evolution == IcyBombs) return;  // the card says that ice reduces the damage
        EvolutionList moreEvolutions = evolutions;
        moreEvolutions.push_back(evolution);
        for (Opponents opponents : {Opponents::Crowd, Opponents::Boss}) {
            float before = GetOutcome(evolutions, opponents).Totals[Damage],
                  after = GetOutcome(moreEvolutions, opponents).Totals[Damage];
            constexpr float tolerance = .85f;  // the fight may end just before the last attack
            EXPECT_GE(after, before * tolerance)
                << "evolution " << evolution << " after " << evolutions.size() << " others, against "
                << (opponents == Opponents::Boss ? "a boss" : "a crowd");
        }
    }

    // Returns the total damage of the ability and the other abilities. The boss is immortal, which shows whether one
    // attack prevents the damage of another.
    float GetDamageWithOthers(EvolutionList evolutions, AbilitySet abilities = AbilitySet::WithOthers) {
        std::ranges::sort(evolutions);
        return GetCachedOutcome({GetParam().Type, evolutions, Opponents::MovingBoss, 1, abilities}).Totals[Damage];
    }

private:
    std::map<Fight, Outcome> outcomes;
};
}  // namespace

TEST_P(EvolutionTest, HasTheEffectsThatItsCardsPromise) {
    const Card& card = GetParam();
    bool isAttack = Base::Ability[int(card.Type)].Style == AbilityStyle::Attack;
    if (isAttack && card.Type != SubJutsu) EXPECT_GT(GetOutcome({}).Totals[Damage], 0);

    for (int evolution = 0; evolution < int(card.Promises.size()); evolution++) {
        EvolutionList before;
        // This evolution enlarges the fire that another evolution adds.
        if (card.Type == BatmanBoomerang && evolution == LargerFire) before = {FieryLetters};
        EvolutionList after = before;
        after.push_back(evolution);
        const Promise& promise = card.Promises[size_t(evolution)];
        EXPECT_GT(GetAmount(promise, GetOutcome(after)), GetAmount(promise, GetOutcome(before)) * 1.05f)
            << "evolution " << evolution << " does not have the promised effect";
        if (isAttack && evolution != UltimateIndex) ExpectNoWeaker(before, evolution);
    }
    if (!isAttack) return;
    for (int omitted = 0; omitted < UltimateIndex; omitted++) {  // a run allows two of the three evolutions
        EvolutionList chosenEvolutions;
        for (int evolution = 0; evolution < UltimateIndex; evolution++)
            if (evolution != omitted) chosenEvolutions.push_back(evolution);
        ExpectNoWeaker(chosenEvolutions, UltimateIndex);
        chosenEvolutions.push_back(UltimateIndex);
        EXPECT_LE(GetOutcome(chosenEvolutions, Opponents::Boss).Totals[Freezes] / (Seconds * StepsPerSecond),
                  card.MaxFrozenShare)
            << "share of the time that a boss is frozen";
    }
}

TEST_P(EvolutionTest, EvolutionsDoNotReduceTheTotalDamageOfAllAbilities) {
    if (Base::Ability[int(GetParam().Type)].Style != AbilityStyle::Attack) return;
    auto expectNoWeaker = [&](float before, const EvolutionList& evolutions) {
        constexpr float tolerance = .95f;  // allows random differences between fights
        EXPECT_GE(GetDamageWithOthers(evolutions), before * tolerance)
            << "with the evolutions " << testing::PrintToString(evolutions);
    };
    expectNoWeaker(GetDamageWithOthers({}, AbilitySet::OnlyOthers), {});
    for (int first = 0; first < UltimateIndex; first++) {
        expectNoWeaker(GetDamageWithOthers({}), {first});
        for (int second = 0; second < UltimateIndex; second++) {
            if (second == first) continue;
            expectNoWeaker(GetDamageWithOthers({first}), {first, second});
            if (first < second) expectNoWeaker(GetDamageWithOthers({first, second}), {first, second, UltimateIndex});
        }
    }
}

// Abilities with effects that a duration bonus extends, either always or only with one of the given evolutions.
const std::set<AbilityType> longAbilities = {
    Bomb,         ThrowKnife,       FireFoot,       Wisp,          AbilityType::BlackHole,
    ExplodeSword, Amulet,           Giantization,   WukongCyclone, AbilityType::Shield,
    ThorForce,    ThorLightingRing, GokuKamehameha, EnergyBlade,   ShieldCaptain};
const std::map<AbilityType, EvolutionList> longEvolutions = {
    {Meteorite, {UltimateIndex}},   {Rocket, {UltimateIndex}}, {Ice, {0, UltimateIndex}},
    {FireExplode, {UltimateIndex}}, {Xray, {UltimateIndex}},   {HulkForce, {1}},
    {YasuoSlash, {UltimateIndex}},  {BlueSpace, {1}},          {StickWukong, {1, 2}},
};

TEST_P(EvolutionTest, DurationBonusExtendsLongEffects) {
    AbilityType type = GetParam().Type;
    bool always = longAbilities.contains(type);
    EXPECT_EQ(GetOutcome({}) != GetOutcome({}, Opponents::Crowd, 1.5f), always);
    for (int evolution = 0; evolution < int(GetParam().Promises.size()) && !always; evolution++)
        EXPECT_EQ(GetOutcome({evolution}) != GetOutcome({evolution}, Opponents::Crowd, 1.5f),
                  longEvolutions.contains(type) && std::ranges::count(longEvolutions.at(type), evolution) > 0)
            << "evolution " << evolution;
}

// The simulated hero also has the ultimate of `MaxEnergyBullet`, which leaves flames. Enemies ignore other hits for a
// moment after a flame. Shorter cooldowns must increase the total damage nevertheless.
TEST(EvolutionOfPace, ShorterCooldownsIncreaseTheDamageOfABurningUltimate) {
    LoadGameData();
    auto damage = [](Opponents opponents, AbilitySet abilities) {
        return FightSimulation({CooldownReduction, {}, opponents, 1, abilities}).Run(20).Totals[Damage];
    };
    for (Opponents opponents : {Opponents::Boss, Opponents::MovingBoss})
        EXPECT_GT(damage(opponents, AbilitySet::WithOthers), damage(opponents, AbilitySet::OnlyOthers));
}

// Enemies that the ultimate of BlueSpace kills launch rockets, unless the ultimate has consumed Electricity.
TEST(EvolutionOfPaint, KilledEnemiesLaunchRockets) {
    LoadGameData();
    EXPECT_GT(FightSimulation({BlueSpace, {UltimateIndex}, Opponents::KillableCrowd}).Run(5).ObjectSizes["Small"], 0);
    EXPECT_EQ(FightSimulation({BlueSpace, {}, Opponents::KillableCrowd}).Run(5).ObjectSizes["Small"], 0);
}

TEST(EvolutionOfWaves, LongWavesReachEnemiesThatHaveJustSpawned) {
    LoadGameData();
    constexpr int longWave = 0;
    EXPECT_EQ(FightSimulation({TidalWaves, {}, Opponents::DistantEnemy}).Run(9).Totals[Damage], 0);
    EXPECT_GT(FightSimulation({TidalWaves, {longWave}, Opponents::DistantEnemy}).Run(9).Totals[Damage], 0);
}

TEST(EvolutionTable, ContainsAllAbilitiesWithEvolutions) {
    LoadGameData();
    for (auto& ability : Base::Ability) {
        if (ability.Evolution.empty()) continue;
        auto card = std::ranges::find(cards, ability.Type, &Card::Type);
        ASSERT_TRUE(card != std::end(cards)) << "`cards` does not contain the effects of " << GetEnumName(ability.Type);
        EXPECT_EQ(card->Promises.size(), ability.Style == AbilityStyle::Attack ? 4u : 3u) << GetEnumName(ability.Type);
    }
}

INSTANTIATE_TEST_SUITE_P(Long, EvolutionTest, testing::ValuesIn(cards),
                         [](auto& test) { return GetEnumName(test.param.Type); });
