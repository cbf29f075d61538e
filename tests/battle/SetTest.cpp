#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/SupportPlane.h"
#include "engine/Step.h"
#include "engine/view/Camera.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Strength.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"

namespace {
// Adds up what it suffers.
class Victim : public Component, public IHit {
public:
    float Lost = 0;
    void Hit(DamageData damage) override { Lost += damage.GetRealValueDmg(); }
};
COMPONENT(Victim)

// Where a thrown sword has ended last.
class SwordsEnd : public Component {
public:
    Point Where;

private:
    void OnWake() override { Listen(On::SetWukong2Ability, &SwordsEnd::OnEnd); }
    void OnEnd(const HeroDeed& end) { Where = end.Where; }
};

class SetTest : public Profile {
protected:
    SetTest() {
        LoadBattleTemplates();
        static const bool loaded = [] {
            std::vector<FileError> faults;
            Template::Load(ParseMarkup("Test/Victim  Victim Circle .5 layer=HitEnemy tag=Enemy\n"
                                       "Test/Body\n"
                                       "  giantation\n"
                                       "    content\n"
                                       "      sa Puppet\n"
                                       "  clHit Circle .4 layer=HitHero tag=Hero\n"
                                       "Test/Wearer  Test/Body Hero ApplyAbility SetEquipmentApplyAbility\n"
                                       "Test/Player  Test/Body Player ApplyAbility SetEquipmentApplyAbility\n",
                                       "test.txt", faults),
                           false, faults);
            for (auto& f : faults) ADD_FAILURE() << f.ToText();
            return true;
        }();
        (void)loaded;
        row.Hp = 100;
        row.Dmg = 10;
        row.RateCrit = 0;
        row.DmgCrit = 200;
    }

    // A battle in which the hero has just learnt something, with so many good pieces of one set.
    void Begin(SetEquipmentType set, int pieces, AbilityType learnt = AbilityType::Coin) {
        Save::Hero.Equipments.clear();
        for (auto& piece : Base::Equipment)
            if (piece.SetEquipment == set && int(Save::Hero.Equipments.size()) < pieces)
                Save::Hero.Equipments.try_emplace(piece.Type,
                                                  Save::Equipment.Open(piece.Id, RarityEquipment::Epic, 0).Id);
        World::ReplaceScene("sets");
        World::GetScene().AddChild("camera").Add<Camera>();
        rules(World::GetScene().AddChild("rules").Add<BattleRules>());
        World::GetScene().AddChild("player").Add<Player>();  // supplies come down around him
        victim = Template::Find("Test/Victim")->Instantiate(World::GetScene()).Get<Victim>();
        victim->Owner().Position = {4, 0};
        hero = Template::Find("Test/Wearer")->Instantiate(World::GetScene()).Get<Hero>();
        hero->Entity = &row;
        hero->Set();
        Learn(learnt);
        Pass(.1);
    }
    void Learn(AbilityType kind) { hero->Get<ApplyAbility>()->AddLevel(Base::Ability[int(kind)]); }
    AbilityAtrData& Learnt(AbilityType kind) { return hero->Get<ApplyAbility>()->Find(kind)->Attributes; }
    void Hurt(float value) { hero->Hit({.Agent = ObjectTag::Enemy, .Value = value}); }
    void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }

    std::function<void(BattleRules&)> rules = [](BattleRules&) {};
    HeroEntity row;
    Hero* hero;
    Victim* victim;
};
}  // namespace

TEST_F(SetTest, EachBonusActsWithItsLastPieceAndNotBefore) {
    using enum SetEquipmentType;
    const GameConfig& t = Tuning();
    const Point there{4, 0};
    constexpr AbilityType none = AbilityType::Coin;
    Hero* const rival = nullptr;  // whose deeds his sets leave alone
    struct {
        SetEquipmentType Set;
        int Pieces;
        AbilityType Learnt;
        std::function<float()> Result;
        float Without, With;
    } cases[] = {
        {Iron, 2, AbilityType::Rocket, [&] { return Learnt(AbilityType::Rocket).FixCritRate; }, -1, 100},
        {Super, 2, AbilityType::Xray, [&] { return Learnt(AbilityType::Xray).BurnDmgMul; }, 0, 1},
        {Captain, 2, AbilityType::Wisp, [&] { return Learnt(AbilityType::Wisp).ForceValue; }, 0, 5},
        {Thor, 2, AbilityType::Lighting, [&] { return float(Learnt(AbilityType::Lighting).Number); }, 5, 7},
        {Bat, 2, AbilityType::Meteorite, [&] { return float(Learnt(AbilityType::Meteorite).Number); }, 4, 6},
        {Wukong, 2, none,
         [&] {
             for (Hero* who : {rival, hero}) On::SetWukong2Ability.Post({who, there});
             Pass(1);
             return victim->Lost;
         },
         0, 16},
        {Swat, 2, none,
         [&] {
             for (Hero* who : {rival, hero}) On::AirBombEvent.Post({who, there});
             Pass(5);
             return victim->Lost;
         },
         0, 10 * 14},

        {Iron, 4, none, [&] { return hero->DmgCrit; }, 200, 200 * (1 + t.Iron4_IncreaseCritDmg / 100)},
        {Captain, 4, none, [&] { return hero->DmgCrit; }, 200, 200 + t.Captain4_IncreaseCritDmg},
        {Thor, 4, none, [&] { return hero->DmgCrit; }, 200, 200 + t.Thor4_IncreaseCritDmg},
        {Wukong, 4, none, [&] { return hero->RateCrit; }, 0, t.Wukong4_IncreaseRateCrit},
        {Bat, 4, none, [&] { return hero->RateCrit; }, 0, t.Bat4_IncreaseRateCrit},
        {Super, 4, none, [&] { return float(hero->Dmg); }, 10, 10 + t.Super4_IncreaseDmg / 10},
        {Swat, 4, none, [&] { return hero->Hp; }, 100, 100 + t.Swat4_IncreaseHP},

        // Two critical hits within two seconds explode once.
        {Iron, 6, none,
         [&] {
             for (int i = 0; i < 2; i++) {
                 On::CritDamage.Post({hero, there});
                 Pass(1);
             }
             return victim->Lost;
         },
         0, 10 + t.Iron6_FireDmgMul / 10},
        {Wukong, 6, none,
         [&] {
             Pass(t.Wukong6_TimeNotGetDmgAffect);
             return hero->RateCrit;
         },
         t.Wukong4_IncreaseRateCrit, t.Wukong4_IncreaseRateCrit + t.Wukong6_IncreaseCritChanceAffect},
        {Wukong, 6, none,
         [&] {
             Pass(t.Wukong6_TimeNotGetDmgAffect);
             Hurt(1);
             Pass(.1);
             return hero->RateCrit;
         },
         t.Wukong4_IncreaseRateCrit, t.Wukong4_IncreaseRateCrit},
        {Wukong, 6, none,
         [&] {
             Hurt(1);
             Pass(t.Wukong6_TimeNotGetDmgAffect + .2);
             return hero->RateCrit;
         },
         t.Wukong4_IncreaseRateCrit, t.Wukong4_IncreaseRateCrit + t.Wukong6_IncreaseCritChanceAffect},
        // Five seconds on the circle.
        {Super, 6, none,
         [&] {
             hero->SetHp(10);
             Pass(t.Super6_TimeNotMoveAffect + 8);
             return hero->Hp;
         },
         10, 10 + 5 * t.Super6_IncreaseHealPerSecondAffect},
        {Super, 6, none,
         [&] {
             hero->SetHp(10);
             hero->SetStatus(HumanStatus::Move);
             Pass(t.Super6_TimeNotMoveAffect + 8);
             return hero->Hp;
         },
         10, 10},
        {Captain, 6, none,
         [&] {
             Hurt(30);
             return hero->Hp;
         },
         70, 70 + t.Captain6_ShieldMulAffect},
        {Swat, 6, none,
         [&] {
             Pass(3);
             return float(World::GetScene().FindAllInChildren<Ark>().size());
         },
         0, 2},
        {Thor, 6, none,
         [&] {
             hero->SetHp(55);
             Pass(.1);
             return float(hero->Dmg);
         },
         10, 10 * (1 + 4 * t.Thor6_AmountDmgIncrease / 100)},
        {Thor, 6, none,
         [&] {
             hero->SetHp(55);
             Pass(.1);
             hero->SetHp(100);
             Pass(1);
             return float(hero->Dmg);
         },
         10, 10},
        {Bat, 6, none,
         [&] {
             hero->SetHp(50);
             for (int i = 0; i < 19; i++) On::DieEnemy.Post({});
             return hero->Hp;
         },
         50, 50 + t.Bat6_AmountHeal},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(NameOf(c.Set) + " " + std::to_string(c.Pieces));
        Begin(c.Set, c.Pieces - 1, c.Learnt);
        EXPECT_FLOAT_EQ(c.Result(), c.Without);
        Begin(c.Set, c.Pieces, c.Learnt);
        EXPECT_FLOAT_EQ(c.Result(), c.With);
    }
}

TEST_F(SetTest, AnAbilityThatWasGivenUpAndIsLearntAgainIsImprovedAgain) {
    Begin(SetEquipmentType::Iron, 2, AbilityType::Rocket);
    for (int level : {0, 1}) {
        hero->Picks.SetAbility(int(AbilityType::Rocket), level);
        Pass(.1);
    }
    EXPECT_EQ(Learnt(AbilityType::Rocket).FixCritRate, 100);
}

TEST_F(SetTest, TheMenuShowsWhatThePlayerFightsWith) {
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>()) {
        Begin(set, 4);
        auto& player = *Template::Find("Test/Player")->Instantiate(World::GetScene()).Get<Player>();
        player.Entity = &Base::Hero[Save::Hero.Skin];
        player.Hero::Set();  // without a figure
        player.Get<ApplyAbility>()->AddLevel(Base::Ability[int(AbilityType::Coin)]);
        Pass(.1);
        auto shown = DamageUtils::GetStatsInBattle(Base::Hero[Save::Hero.Skin]);
        EXPECT_FLOAT_EQ(player.Dmg, shown.Dmg) << NameOf(set);
        EXPECT_FLOAT_EQ(player.MaxHp, shown.MaxHp) << NameOf(set);
        EXPECT_FLOAT_EQ(player.RateCrit, shown.RateCrit) << NameOf(set);
        EXPECT_FLOAT_EQ(player.DmgCrit, shown.DmgCrit) << NameOf(set);
    }
}

TEST_F(SetTest, AnAbilityIsMadeBetterWhenItIsLearntLater) {
    Begin(SetEquipmentType::Thor, 2);
    Pass(2);
    Learn(AbilityType::Lighting);
    Pass(.1);
    EXPECT_EQ(Learnt(AbilityType::Lighting).Number, 7);
    Pass(1);
    EXPECT_EQ(Learnt(AbilityType::Lighting).Number, 7) << "once";
}

// One set lets them explode there, which would help nobody beyond all enemies. They begin above his head.
TEST_F(SetTest, ThrownSwordsReachWhomTheyAreThrownAtAndEndInSight) {
    Begin(SetEquipmentType::Wukong, 2, AbilityType::ThrowKnife);
    auto& end = World::GetScene().AddChild("end").Add<SwordsEnd>();
    victim->Owner().Position = {0, -Tuning().RadiusThrowKnife};
    Pass(2.5);
    EXPECT_LT(end.Where.Y, -Tuning().RadiusThrowKnife);
    EXPECT_GT(end.Where.Y, Camera::S()->GetVisibleArea().Y);
}

TEST_F(SetTest, SomeBattlesAreFoughtWithoutSets) {
    rules = [](BattleRules& duel) { duel.UsesEquipmentSets = false; };
    Begin(SetEquipmentType::Bat, 4);
    EXPECT_EQ(hero->RateCrit, 0);
}
