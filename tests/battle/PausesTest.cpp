#include "engine/Step.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "tests/support/Court.h"

namespace {
// Tells which routines go on, and game time with them.
class Counter : public Component {
public:
    std::map<std::string, int> Beats;
    Routine Count(std::string what) {
        for (;; co_await Seconds(.1)) Beats[what]++;
    }
};
COMPONENT(Counter)

class PausesTest : public Court {
protected:
    PausesTest() : counter(World::GetScene().AddChild("counter").Add<Counter>()) {
        counter.Run(counter.Count("shots"));
        counter.Run(counter.Count("waves"), TimingTag::Zone);
        counter.Run(counter.Count("his skill"), player->GetTag("Skill"));
        counter.Run(counter.Count("the rival's"), rival->GetTag("Skill"));
        player->MaxHp = rival->MaxHp = 1000;
    }
    static void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) StepWorld();
    }
    static bool CanBeHurt(Hero& hero) {
        hero.SetHp(500);
        hero.Hit({.Agent = ObjectTag::Enemy, .Value = 1, .IsDirect = false});
        return hero.Hp < 500;
    }
    // What goes on within a second.
    std::string GoesOn() {
        std::string what;
        auto before = counter.Beats;
        Point stood = player->Position();
        player->SteerDirection = Direction::FromDegrees(0);
        Pass(1);
        for (auto& [name, beats] : counter.Beats)
            if (beats > before[name]) what += name + ", ";
        if (player->Position() != stood) what += "he walks, ";
        if (CanBeHurt(*player)) what += "he is hurt, ";
        if (CanBeHurt(*rival)) what += "the rival is";
        return what;
    }

    Counter& counter;
};
}  // namespace

TEST_F(PausesTest, EachStopsMoreThanTheOneBefore) {
    const std::string all = "his skill, shots, the rival's, waves, he walks, he is hurt, the rival is";
    BattleRules& rules = BattleRules::S();
    struct {
        Hold (BattleRules::*Way)();
        const char* Left;
    } cases[] = {{&BattleRules::PauseRoutines, "shots, he walks, "},
                 {&BattleRules::PauseRoutinesAndHeroes, "shots, "},
                 {&BattleRules::PauseGameTime, ""}};
    EXPECT_EQ(GoesOn(), all);
    for (auto& c : cases) {
        Hold still = (rules.*c.Way)();
        EXPECT_TRUE(BattleRules::IsPaused());
        EXPECT_EQ(GoesOn(), c.Left);
        still.Release();
        EXPECT_FALSE(BattleRules::IsPaused());
        EXPECT_EQ(GoesOn(), all);
    }
}

// Who answers a question rests on afterwards; who was announced a boss begins to rest anew.
TEST_F(PausesTest, ACardCostsNobodyHisStandingHeal) {
    BattleRules& rules = BattleRules::S();
    struct {
        Hold (BattleRules::*Way)();
        bool RestsOn;
    } cases[] = {{&BattleRules::PauseRoutines, false},
                 {&BattleRules::PauseRoutinesAndHeroes, false},
                 {&BattleRules::PauseGameTime, true}};
    player->SetHealValue(.01f, int(AbilityType::Heal));
    for (auto& c : cases) {
        Pass(Tuning().MinHeal + .1);
        player->SetHp(500);
        Hold still = (rules.*c.Way)();
        Pass(5);
        EXPECT_EQ(player->Hp, 500);
        still.Release();
        Pass(Tuning().SpeedHeal + .1);
        EXPECT_EQ(player->Hp > 500, c.RestsOn);
        Pass(Tuning().MinHeal);
        EXPECT_GT(player->Hp, 500);
    }
}
