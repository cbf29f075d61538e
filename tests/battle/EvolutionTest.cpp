// The real cards, learnt by the real hero, against real enemies.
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
using Steps = std::vector<int>;
constexpr int Second = 60, Last = int(Ultimate);
constexpr int IcyBombs = 0, FieryLetters = 0, LargerFire = 2;  // branches that the table treats apart

// What can be seen to happen: sums over all steps of a fight, and over all enemies.
enum Sign {
    Damage,
    Freezes,
    Stuns,
    Burns,
    Slows,
    Pushes,
    Runs,
    Whirls,
    Grows,
    Heals,
    Shielded,
    Collects,
    Shows,
    Signs
};
struct Outcome {
    std::array<float, Signs> Of{};
    std::map<std::string, float> Seen;  // how much of the time the things of each template were there, and how large
    bool operator==(const Outcome&) const = default;
};

enum class Foes {
    Crowd,  // stand all around and bear everything
    Frail,  // the same, but they fall, and others take their places
    Boss,   // stands alone before the hero
    Chase,  // the same, now nearer and now further away
    Far,    // has just appeared, as far away as they do
};

enum class Hand {
    Card,        // just the one that is tried
    WithOthers,  // and all that matter beside it
    Others       // only those
};

struct Fight {
    AbilityType Kind;
    Steps Taken;
    Foes Against = Foes::Crowd;
    float Longer = 1;  // all that takes a while
    Hand Has = Hand::Card;
    auto operator<=>(const Fight&) const = default;
};

// Knows no more of the campaign than whom a blast over the whole field hits.
class Field : public BattleRules {
    void ApplyNuclearHit(DamageData damage) override {
        for (Enemy* enemy : World::GetScene().FindAllInChildren<Enemy>())
            if (enemy->Entity->Rarity == MonsterRarity::Normal) enemy->Hit(damage);
    }
};

// Who is dealt that card has his own attack or his weapon's, sooner or later what lifts the card to its ultimate, and
// perhaps what lets all attacks come sooner.
std::vector<const AbilityEntity*> OthersBeside(const AbilityEntity& card) {
    auto others = Base::Ability.GetSupportSupremeAbilities(card.Index);
    if (card.Type != CooldownReduction) AddIfMissing(others, &Base::Ability[int(CooldownReduction)]);
    bool isHisOwn = card.Index >= Constant::HeroAbilityMin && card.Index < Constant::HeroAbilityMax;
    others.push_back(&Base::Ability[int(isHisOwn ? ShotGun : MaxEnergyBullet)]);
    return others;
}

// One fight of a hero who has his cards as far as their levels go.
class Trial {
public:
    explicit Trial(const Fight& fight) : fight(fight), row(Base::Ability[int(fight.Kind)]) {
        SeedRandom(7);
        World::ReplaceScene("trial");
        World::GetScene().AddChild("camera").Add<Camera>();
        World::GetScene().AddChild("pickups").Add<Pickups>();
        World::GetScene().AddChild("rules").Add<Field>();
        Enter();
        if (IsAgainstBoss()) places = {{2.6f, 0}};
        else if (fight.Against == Foes::Far) places = {{Tuning().RadiusSpawnEnemy.Y, 0}};
        else
            for (int i = 0; i < 24; i++)  // on a spiral: close together near him
                places.push_back(Point() + Direction::FromDegrees(137.5f * float(i)) * (.8f + .24f * float(i)));
        enemies.resize(places.size());
    }
    ~Trial() { World::ReplaceScene("empty"); }

    Outcome Run(int seconds) {
        for (int step = 0; step < seconds * Second; step++) {
            Arrange(step);
            StepWorld();
            for (size_t i = 0; i < enemies.size(); i++) Note(*enemies[i], places[i]);
            NoteHero();
            if (step % 6 == 0) NoteScene();
        }
        return outcome;
    }

private:
    bool IsAgainstBoss() const { return fight.Against == Foes::Boss || fight.Against == Foes::Chase; }

    void Enter() {
        hero = Template::Find("Prefabs/Player")->Instantiate(World::GetScene()).Get<Player>();
        hero->Set();
        if (int skin = row.Index - Constant::HeroAbilityMin; Base::Hero.Find(skin)) hero->SetSkin(skin);
        hero->RateCrit = 0;
        hero->DmgCrit = 300;  // so that a few critical hits stand out
        hero->Level = int(Tuning().LevelUp.size()) - 1;
        hero->Get<Body>()->SetEnabled(false);
        hero->Get<ApplyAbility>()->DurationFactor = fight.Longer;
        for (int step : fight.Taken) hero->Picks.AcceptEvolution(row.Index, step);
        if (fight.Kind == BlueSpace && fight.Against != Foes::Frail)
            hero->Picks.AbilityMerged[int(Electricity)] = Base::Ability[int(Electricity)];
        if (fight.Has != Hand::Others) Master(row);
        if (fight.Has == Hand::Card) return;
        for (auto* other : OthersBeside(row)) {
            if (other->Type == MaxEnergyBullet)  // Pip's, who loses most
                for (int step = 0; step <= Last; step++) hero->Picks.AcceptEvolution(other->Index, step);
            Master(*other);
        }
    }
    void Master(const AbilityEntity& card) const {
        for (int level = int(card.Evolution.size()); level < card.Max; level++)
            hero->Get<ApplyAbility>()->AddLevel(card);
    }

    // Everybody is where he was, and as well as he was; what the card answers to happens.
    void Arrange(int step) {
        for (size_t i = 0; i < places.size(); i++) {
            if (!enemies[i] || enemies[i]->IsDead()) enemies[i] = Spawn(places[i]);
            enemies[i]->Owner().Position = places[i];
            if (fight.Against != Foes::Frail) enemies[i]->SetHp(enemies[i]->MaxHp);
            health[enemies[i]] = enemies[i]->Hp;
        }
        Steer(step);
        hero->SetHp(hero->MaxHp / 2);
        if (fight.Kind == Amulet && step % Second == 0) hero->Hit({.Agent = ObjectTag::Enemy, .Value = 1});
        if (fight.Kind == Dead && step % 10 == 0)
            On::KillEnemy.Post({.Position = places[size_t(step / 10) % places.size()]});
        if (fight.Kind == AbilityType::BlackHole && step % Second == 0) LayOrb();
    }

    // In a circle through the crowd; before anybody alone he steps on the spot, facing him.
    void Steer(int step) {
        if (fight.Kind == Heal) return;
        bool isCrowd = fight.Against == Foes::Crowd || fight.Against == Foes::Frail;
        bool circles = isCrowd || fight.Kind == Bomb || fight.Kind == FireFoot;
        hero->SteerDirection = Direction::FromDegrees(circles ? 90 + 1.5f * float(step) : 0);
        float radius = fight.Kind == IronmanLazer ? 4.5f : 2.5f;  // he has to leave somebody behind
        hero->Owner().Position = Point() + Direction::FromDegrees(1.5f * float(step)) * (circles ? radius : 0);
        if (fight.Against == Foes::Chase) hero->Owner().Position.X = 2.5f * std::sin(float(step) / Second);
    }

    Enemy& Spawn(Point where) const {
        constexpr int plain = 0, firstBoss = 20;
        int id = IsAgainstBoss() ? firstBoss : plain;
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/" + std::to_string(id)), World::GetScene());
        enemy.Entity = &Base::Enemy[id];
        enemy.HpBonus = fight.Against == Foes::Frail ? 0 : 1000;
        enemy.Owner().SetWorldPosition(where);
        enemy.Set();
        enemy.SetEnabled(false);  // it feels everything and does nothing
        return enemy;
    }

    void LayOrb() {
        auto& orb = *Pool::Spawn<Pickup>(*Template::Find("Prefabs/Item/Exp1"), World::GetScene());
        orb.Range = 0;
        orb.Set({}, {});
        orbs.push_back(&orb);
    }

    void Note(const Enemy& enemy, Point place) {
        outcome.Of[Damage] += health[&enemy] - enemy.Hp;
        outcome.Of[Freezes] += enemy.IsFrozen();
        outcome.Of[Stuns] += enemy.IsStunned();
        outcome.Of[Burns] += enemy.IsBurning();
        outcome.Of[Slows] += enemy.SpeedMove < enemy.SpeedMove.Base * .6f;  // a hit alone takes a third
        outcome.Of[Pushes] += Distance(enemy.Position(), place);
    }

    void NoteHero() {
        outcome.Of[Runs] += hero->SpeedMove - hero->SpeedMove.Base;
        outcome.Of[Whirls] += hero->knifeOut->Speed > hero->RotateSpeed.Base;
        outcome.Of[Grows] += hero->Size - 1;
        outcome.Of[Heals] += std::max(0.f, hero->Hp - hero->MaxHp / 2);
        outcome.Of[Collects] = float(std::ranges::count(orbs, nullptr, &Ref<Pickup>::Get));
    }

    void NoteScene() {
        for (auto& o : World::GetScene().Children()) outcome.Seen[o->Name] += std::abs(o->Scale.X * o->Scale.Y);
        outcome.Of[Shielded] += bool(hero->content->Find("bubble"));
    }

    Fight fight;
    const AbilityEntity& row;
    Player* hero = nullptr;
    std::vector<Point> places;
    std::vector<Ref<Enemy>> enemies;
    std::map<const Enemy*, float> health;  // before the step
    std::vector<Ref<Pickup>> orbs;
    Outcome outcome;
};

// What the card of one branch or ultimate says.
struct Promise {
    Promise(Sign what) : What(what) {}
    Promise(const char* thing) : What(Shows), Thing(std::strchr(thing, '/') + 1) {}
    Sign What;
    std::string Thing;  // more or larger objects of this name, which is the last part of their template's
};
struct Card {
    AbilityType Kind;
    std::vector<Promise> Promises;  // of its three branches, then of its ultimate
    float MostFrozen = .3f;         // of the time, for a boss who takes all its hits
};
const Card cards[] = {
    {Lighting, {Stuns, Damage, Damage, Damage}},
    {Bomb, {Freezes, "Ability/Bang", Burns, "Ability/Bomb_Gama"}},
    {Electricity, {Pushes, Damage, Stuns, Damage}},
    {Xray, {Freezes, "Xray/Gold", Pushes, Damage}},
    {Meteorite, {Freezes, Damage, Damage, "Meteorite/Fire"}},
    {Rocket, {Damage, Burns, Damage, "Rocket/Fire"}},
    {Ice, {Slows, Damage, Pushes, Damage}},
    {ThrowKnife, {"Sword/Trail", Freezes, Damage, Damage}, .4f},  // hunting swords return to a lonely enemy
    {SubJutsu, {Damage, Freezes, "Scarecrow/Plain", Damage}},
    {AirBomb, {Damage, "AirBomb/Mine", "AirBomb/Plane", "AirBomb/Nuclear"}},
    {ExplodeSword, {Freezes, "Sword/Trail", Damage, Damage}},
    {AbilityType::BlackHole, {Damage, Damage, Collects, "BlackHole/Collapse"}},
    {Wisp, {Damage, Damage, Burns, Damage}},
    {FireFoot, {Runs, "Fire/Step", "Fire/Step", Damage}},
    {FireExplode, {Damage, Damage, Burns, "Fire/Ground"}},

    {AbilityType::Shield, {Runs, Shielded, Damage}},
    {Amulet, {"Amulet/Ward", Runs, Whirls}},
    {Provision, {"Prefabs/Ark", "Prefabs/Ark", "Prefabs/Ark"}},
    {Dead, {Slows, Burns, Damage}},
    {Heal, {Pushes, Heals, Grows}},
    {Giantization, {Runs, Damage, Whirls}},

    {MaxEnergyBullet, {Damage, Damage, Damage, Damage}},
    {ThorLightingRing, {Damage, "Storm/Ring", Damage, "Storm/Bolt"}},
    {GokuKamehameha, {Burns, Damage, Slows, Damage}},
    {SelenaWisp, {"Dance/Free", "Dance/Flame", Damage, Damage}},
    {IronmanLazer, {Damage, "Lens/Ray", Slows, Damage}},
    {WukongCyclone, {Burns, Stuns, Runs, Damage}},
    {BatmanBoomerang, {"Mail/Ash", Damage, "Mail/Ash", Damage}},
    {ChristmasTree, {Freezes, Damage, "Fir/Fire", Damage}, .6f},  // one fir follows the other
    {HulkForce, {Damage, Damage, Stuns, Damage}},
    {GundamDrone, {Damage, Damage, Slows, Damage}},
    {YasuoSlash, {Damage, Damage, Stuns, Damage}},
    {AngelJudgment, {Damage, Damage, Damage, Damage}},
    {BlueSpace, {Damage, Freezes, Burns, Damage}, .68f},  // his paint freezes for a second, whatever the tuning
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

void LoadAll() {
    EXPECT_TRUE(LoadContent("assets/tables").empty());
    LoadBattleTemplates();
    LoadScreens();
}

class EvolutionTest : public testing::TestWithParam<Card> {
protected:
    EvolutionTest() { LoadAll(); }

    static constexpr int Seconds = 24;
    const Outcome& After(const Steps& taken, Foes against = Foes::Crowd, float longer = 1) {
        return OutcomeOf({GetParam().Kind, taken, against, longer});
    }
    const Outcome& OutcomeOf(const Fight& fight) {
        if (!fought.contains(fight)) fought[fight] = Trial(fight).Run(Seconds);
        return fought[fight];
    }

    static float Amount(const Promise& promise, Outcome outcome) {
        return promise.What == Shows ? outcome.Seen[promise.Thing] : outcome.Of[promise.What];
    }

    void ExpectNoWeaker(Steps taken, int step) {
        AbilityType kind = GetParam().Kind;
        if (kind == Bomb && step == IcyBombs) return;  // its card says that ice hurts less
        Steps more = taken;
        more.push_back(step);
        for (Foes against : {Foes::Crowd, Foes::Boss}) {
            float before = After(taken, against).Of[Damage], after = After(more, against).Of[Damage];
            constexpr float oneCastFewer = .85f;  // the fight may end just before the last one
            EXPECT_GE(after, before * oneCastFewer)
                << "step " << step << " after " << taken.size() << " others, against "
                << (against == Foes::Boss ? "a boss" : "a crowd");
        }
    }

    // Beside other cards. A foe who takes all hits shows best whether one of them keeps others from being felt, as
    // flames do.
    float DamageAmongOthers(Steps taken, Hand has = Hand::WithOthers) {
        std::ranges::sort(taken);
        return OutcomeOf({GetParam().Kind, taken, Foes::Chase, 1, has}).Of[Damage];
    }

private:
    std::map<Fight, Outcome> fought;
};
}  // namespace

TEST_P(EvolutionTest, KeepsWhatItsCardsPromise) {
    const Card& card = GetParam();
    bool isAttack = Base::Ability[int(card.Kind)].Style == AbilityStyle::Attack;
    if (isAttack && card.Kind != SubJutsu) EXPECT_GT(After({}).Of[Damage], 0);

    for (int step = 0; step < int(card.Promises.size()); step++) {
        Steps before;
        if (card.Kind == BatmanBoomerang && step == LargerFire) before = {FieryLetters};  // there has to be a fire
        Steps after = before;
        after.push_back(step);
        const Promise& promise = card.Promises[size_t(step)];
        EXPECT_GT(Amount(promise, After(after)), Amount(promise, After(before)) * 1.05f)
            << "step " << step << " promise";
        if (isAttack && step != Last) ExpectNoWeaker(before, step);
    }
    if (!isAttack) return;
    for (int leftOut = 0; leftOut < Last; leftOut++) {  // a run has room for two of the three
        Steps branches;
        for (int step = 0; step < Last; step++)
            if (step != leftOut) branches.push_back(step);
        ExpectNoWeaker(branches, Last);
        branches.push_back(Last);
        EXPECT_LE(After(branches, Foes::Boss).Of[Freezes] / (Seconds * Second), card.MostFrozen)
            << "a boss is frozen so much of the time";
    }
}

TEST_P(EvolutionTest, MakesNobodyWeakerWhoHasOtherCards) {
    if (Base::Ability[int(GetParam().Kind)].Style != AbilityStyle::Attack) return;
    auto expectNoWeaker = [&](float before, const Steps& taken) {
        constexpr float chance = .95f;  // a fight never goes quite the same way
        EXPECT_GE(DamageAmongOthers(taken), before * chance) << "with steps " << testing::PrintToString(taken);
    };
    expectNoWeaker(DamageAmongOthers({}, Hand::Others), {});
    for (int first = 0; first < Last; first++) {
        expectNoWeaker(DamageAmongOthers({}), {first});
        for (int second = 0; second < Last; second++) {
            if (second == first) continue;
            expectNoWeaker(DamageAmongOthers({first}), {first, second});
            if (first < second) expectNoWeaker(DamageAmongOthers({first, second}), {first, second, Last});
        }
    }
}

// What takes a while, so that Patience makes it longer: always, or with one of these steps.
const std::set<AbilityType> Lasting = {
    Bomb,         ThrowKnife,       FireFoot,       Wisp,          AbilityType::BlackHole,
    ExplodeSword, Amulet,           Giantization,   WukongCyclone, AbilityType::Shield,
    ThorForce,    ThorLightingRing, GokuKamehameha, EnergyBlade,   ShieldCaptain};
const std::map<AbilityType, Steps> LastingSteps = {
    {Meteorite, {Last}}, {Rocket, {Last}},     {Ice, {0, Last}}, {FireExplode, {Last}}, {Xray, {Last}},
    {HulkForce, {1}},    {YasuoSlash, {Last}}, {BlueSpace, {1}}, {StickWukong, {1, 2}},
};

TEST_P(EvolutionTest, PatienceMakesLongerWhatTakesAWhile) {
    AbilityType kind = GetParam().Kind;
    bool always = Lasting.contains(kind);
    EXPECT_EQ(After({}) != After({}, Foes::Crowd, 1.5f), always);
    for (int step = 0; step < int(GetParam().Promises.size()) && !always; step++)
        EXPECT_EQ(After({step}) != After({step}, Foes::Crowd, 1.5f),
                  LastingSteps.contains(kind) && std::ranges::count(LastingSteps.at(kind), step) > 0)
            << "step " << step;
}

// Pip's ultimate burns, and its fires shut out what comes soon after them.
TEST(EvolutionOfPace, WhoeverHasAnUltimateThatBurnsGainsByShootingFaster) {
    LoadAll();
    auto damage = [](Foes against, Hand has) {
        return Trial({CooldownReduction, {}, against, 1, has}).Run(20).Of[Damage];
    };
    for (Foes against : {Foes::Boss, Foes::Chase})
        EXPECT_GT(damage(against, Hand::WithOthers), damage(against, Hand::Others));
}

// Indigo's other ultimate.
TEST(EvolutionOfPaint, WithTheRocketsTheFallenLaunchThem) {
    LoadAll();
    EXPECT_GT(Trial({BlueSpace, {Last}, Foes::Frail}).Run(5).Seen["Small"], 0);
    EXPECT_EQ(Trial({BlueSpace, {}, Foes::Frail}).Run(5).Seen["Small"], 0);
}

TEST(EvolutionOfWaves, LongOnesReachWhoHasJustAppeared) {
    LoadAll();
    constexpr int longWave = 0;
    EXPECT_EQ(Trial({TidalWaves, {}, Foes::Far}).Run(9).Of[Damage], 0);
    EXPECT_GT(Trial({TidalWaves, {longWave}, Foes::Far}).Run(9).Of[Damage], 0);
}

TEST(EvolutionTable, LeavesOutNoCardThatEvolves) {
    LoadAll();
    for (auto& row : Base::Ability) {
        if (row.Evolution.empty()) continue;
        auto card = std::ranges::find(cards, row.Type, &Card::Kind);
        ASSERT_TRUE(card != std::end(cards))
            << "`cards` does not say yet what the steps of " << NameOf(row.Type) << " do";
        EXPECT_EQ(card->Promises.size(), row.Style == AbilityStyle::Attack ? 4u : 3u) << NameOf(row.Type);
    }
}

INSTANTIATE_TEST_SUITE_P(Long, EvolutionTest, testing::ValuesIn(cards),
                         [](auto& test) { return NameOf(test.param.Kind); });
