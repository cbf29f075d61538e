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
// A target that adds up the damage it receives.
class Victim : public Component, public IHit {
public:
    float Damage = 0;
    void Hit(DamageData damage) override { Damage += damage.GetRealValueDmg(); }
};
COMPONENT(Victim);

// Records where the latest thrown sword has disappeared.
class SwordEndRecorder : public Component {
public:
    Point Position;

private:
    void OnWake() override { Listen(On::SetWukong2Ability, &SwordEndRecorder::OnEnd); }
    void OnEnd(const HeroActionData& end) { Position = end.Position; }
};

class SetTest : public Profile {
protected:
    SetTest() {
        LoadBattleTemplates();
        static const bool loaded = [] {
            std::vector<FileError> errors;
            Template::Load(ParseMarkup("Test/Victim  Victim Circle .5 layer=HitEnemy tag=Enemy\n"
                                       "Test/Body\n"
                                       "  giantation\n"
                                       "    content\n"
                                       "      sa Puppet\n"
                                       "  clHit Circle .4 layer=HitHero tag=Hero\n"
                                       "Test/Wearer  Test/Body Hero ApplyAbility SetEquipmentApplyAbility\n"
                                       "Test/Player  Test/Body Player ApplyAbility SetEquipmentApplyAbility\n",
                                       "test.txt", errors),
                           false, errors);
            for (auto& error : errors) ADD_FAILURE() << error.ToText();
            return true;
        }();
        (void)loaded;
        row.Hp = 100;
        row.Dmg = 10;
        row.RateCrit = 0;
        row.DmgCrit = 200;
    }

    // Starts a battle in which the hero wears `pieces` items of a set and has just learnt an ability.
    void Begin(SetEquipmentType set, int pieces, AbilityType learnt = AbilityType::Coin) {
        Save::Hero.Equipments.clear();
        for (auto& piece : Base::Equipment)
            if (piece.SetEquipment == set && int(Save::Hero.Equipments.size()) < pieces)
                Save::Hero.Equipments.try_emplace(piece.Type,
                                                  Save::Equipment.Open(piece.Id, RarityEquipment::Epic, 0).Id);
        World::ReplaceScene("sets");
        World::GetScene().AddChild("camera").AddComponent<Camera>();
        rules(World::GetScene().AddChild("rules").AddComponent<BattleRules>());
        World::GetScene().AddChild("player").AddComponent<Player>();  // receives the supply crates
        victim = Template::Find("Test/Victim")->Instantiate(World::GetScene()).GetComponent<Victim>();
        victim->Owner().Position = {4, 0};
        hero = Template::Find("Test/Wearer")->Instantiate(World::GetScene()).GetComponent<Hero>();
        hero->Entity = &row;
        hero->Set();
        Learn(learnt);
        Pass(.1);
    }
    void Learn(AbilityType type) { hero->GetComponent<ApplyAbility>()->AddOrLevelUpAbility(Base::Ability[int(type)]); }
    AbilityAtrData& Learnt(AbilityType type) {
        return hero->GetComponent<ApplyAbility>()->FindAbility(type)->Attributes;
    }
    void HitHero(float value) { hero->Hit({.Agent = ObjectTag::Enemy, .Value = value}); }
    void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }

    std::function<void(BattleRules&)> rules = [](BattleRules&) {};
    HeroEntity row;
    Hero* hero;
    Victim* victim;
};
}  // namespace

TEST_F(SetTest, BonusesRequireAllTheirPieces) {
    using enum SetEquipmentType;
    const GameConfig& t = Tuning();
    const Point position{4, 0};
    constexpr AbilityType noAbility = AbilityType::Coin;
    Hero* const rival = nullptr;  // represents another hero, whose events must have no effect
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
        {Wukong, 2, noAbility,
         [&] {
             for (Hero* fighter : {rival, hero}) On::SetWukong2Ability.Post({fighter, position});
             Pass(1);
             return victim->Damage;
         },
         0, 16},
        {Swat, 2, noAbility,
         [&] {
             for (Hero* fighter : {rival, hero}) On::AirBombEvent.Post({fighter, position});
             Pass(5);
             return victim->Damage;
         },
         0, 10 * 14},

        {Iron, 4, noAbility, [&] { return hero->DmgCrit; }, 200, 200 * (1 + t.Iron4_IncreaseCritDmg / 100)},
        {Captain, 4, noAbility, [&] { return hero->DmgCrit; }, 200, 200 + t.Captain4_IncreaseCritDmg},
        {Thor, 4, noAbility, [&] { return hero->DmgCrit; }, 200, 200 + t.Thor4_IncreaseCritDmg},
        {Wukong, 4, noAbility, [&] { return hero->RateCrit; }, 0, t.Wukong4_IncreaseRateCrit},
        {Bat, 4, noAbility, [&] { return hero->RateCrit; }, 0, t.Bat4_IncreaseRateCrit},
        {Super, 4, noAbility, [&] { return float(hero->Dmg); }, 10, 10 + t.Super4_IncreaseDmg / 10},
        {Swat, 4, noAbility, [&] { return hero->Hp; }, 100, 100 + t.Swat4_IncreaseHP},

        // The cooldown allows only one explosion for two critical hits within two seconds.
        {Iron, 6, noAbility,
         [&] {
             for (int i = 0; i < 2; i++) {
                 On::CritDamage.Post({hero, position});
                 Pass(1);
             }
             return victim->Damage;
         },
         0, 10 + t.Iron6_FireDmgMul / 10},
        {Wukong, 6, noAbility,
         [&] {
             Pass(t.Wukong6_TimeNotGetDmgAffect);
             return hero->RateCrit;
         },
         t.Wukong4_IncreaseRateCrit, t.Wukong4_IncreaseRateCrit + t.Wukong6_IncreaseCritChanceAffect},
        {Wukong, 6, noAbility,
         [&] {
             Pass(t.Wukong6_TimeNotGetDmgAffect);
             HitHero(1);
             Pass(.1);
             return hero->RateCrit;
         },
         t.Wukong4_IncreaseRateCrit, t.Wukong4_IncreaseRateCrit},
        {Wukong, 6, noAbility,
         [&] {
             HitHero(1);
             Pass(t.Wukong6_TimeNotGetDmgAffect + .2);
             return hero->RateCrit;
         },
         t.Wukong4_IncreaseRateCrit, t.Wukong4_IncreaseRateCrit + t.Wukong6_IncreaseCritChanceAffect},
        // A healing area appears when the hero has stood still for `Super6_TimeNotMoveAffect` seconds. It heals the
        // hero five times in five seconds, so it has disappeared after eight seconds.
        {Super, 6, noAbility,
         [&] {
             hero->SetHp(10);
             Pass(t.Super6_TimeNotMoveAffect + 8);
             return hero->Hp;
         },
         10, 10 + 5 * t.Super6_IncreaseHealPerSecondAffect},
        {Super, 6, noAbility,
         [&] {
             hero->SetHp(10);
             hero->SetStatus(HumanStatus::Move);
             Pass(t.Super6_TimeNotMoveAffect + 8);
             return hero->Hp;
         },
         10, 10},
        {Captain, 6, noAbility,
         [&] {
             HitHero(30);
             return hero->Hp;
         },
         70, 70 + t.Captain6_ShieldMulAffect},
        {Swat, 6, noAbility,
         [&] {
             Pass(3);
             return float(World::GetScene().FindComponentsInChildren<Ark>().size());
         },
         0, 2},
        {Thor, 6, noAbility,
         [&] {
             hero->SetHp(55);
             Pass(.1);
             return float(hero->Dmg);
         },
         10, 10 * (1 + 4 * t.Thor6_AmountDmgIncrease / 100)},
        {Thor, 6, noAbility,
         [&] {
             hero->SetHp(55);
             Pass(.1);
             hero->SetHp(100);
             Pass(1);
             return float(hero->Dmg);
         },
         10, 10},
        {Thor, 6, noAbility,
         [&] {
             const_cast<GameConfig&>(t).Thor6_AmountHpLoss = 0;  // no boost
             hero->SetHp(55);
             Pass(.1);
             return float(hero->Dmg);
         },
         10, 10},
        {Bat, 6, noAbility,
         [&] {
             hero->SetHp(50);
             for (int i = 0; i < 19; i++) On::DieEnemy.Post({});
             return hero->Hp;
         },
         50, 50 + t.Bat6_AmountHeal},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(GetEnumName(c.Set) + " " + std::to_string(c.Pieces));
        Begin(c.Set, c.Pieces - 1, c.Learnt);
        EXPECT_FLOAT_EQ(c.Result(), c.Without);
        Begin(c.Set, c.Pieces, c.Learnt);
        EXPECT_FLOAT_EQ(c.Result(), c.With);
    }
}

TEST_F(SetTest, ImprovesAnAbilityThatIsLearntAgain) {
    Begin(SetEquipmentType::Iron, 2, AbilityType::Rocket);
    for (int level : {0, 1}) {
        hero->LearntAbilities.SetAbility(int(AbilityType::Rocket), level);
        Pass(.1);
    }
    EXPECT_EQ(Learnt(AbilityType::Rocket).FixCritRate, 100);
}

TEST_F(SetTest, MenuShowsTheStatsUsedInBattle) {
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>()) {
        Begin(set, 4);
        auto& player = *Template::Find("Test/Player")->Instantiate(World::GetScene()).GetComponent<Player>();
        player.Entity = &Base::Hero[Save::Hero.Skin];
        player.Hero::StartNewLife();  // skips the part of Player::StartNewLife() that needs a figure
        player.GetComponent<ApplyAbility>()->AddOrLevelUpAbility(Base::Ability[int(AbilityType::Coin)]);
        Pass(.1);
        auto shown = DamageUtils::GetHeroBattleStats(Base::Hero[Save::Hero.Skin]);
        EXPECT_FLOAT_EQ(player.Dmg, shown.Dmg) << GetEnumName(set);
        EXPECT_FLOAT_EQ(player.MaxHp, shown.MaxHp) << GetEnumName(set);
        EXPECT_FLOAT_EQ(player.RateCrit, shown.RateCrit) << GetEnumName(set);
        EXPECT_FLOAT_EQ(player.DmgCrit, shown.DmgCrit) << GetEnumName(set);
    }
}

TEST_F(SetTest, ImprovesAnAbilityThatIsLearntLater) {
    Begin(SetEquipmentType::Thor, 2);
    Pass(2);
    Learn(AbilityType::Lighting);
    Pass(.1);
    EXPECT_EQ(Learnt(AbilityType::Lighting).Number, 7);
    Pass(1);
    EXPECT_EQ(Learnt(AbilityType::Lighting).Number, 7) << "improved only once";
}

// Swords must not fly too far, because a set bonus causes an explosion where a sword disappears.
TEST_F(SetTest, ThrownSwordsReachTheirTargetAndEndOnTheScreen) {
    Begin(SetEquipmentType::Wukong, 2, AbilityType::ThrowKnife);
    auto& recorder = World::GetScene().AddChild("end").AddComponent<SwordEndRecorder>();
    victim->Owner().Position = {0, -Tuning().RadiusThrowKnife};
    Pass(2.5);
    EXPECT_LT(recorder.Position.Y, -Tuning().RadiusThrowKnife);
    EXPECT_GT(recorder.Position.Y, Camera::GetCurrent()->GetVisibleArea().Y);
}

TEST_F(SetTest, BattleRulesCanDisableSets) {
    rules = [](BattleRules& duel) { duel.UsesEquipmentSets = false; };
    Begin(SetEquipmentType::Bat, 4);
    EXPECT_EQ(hero->RateCrit, 0);
}
