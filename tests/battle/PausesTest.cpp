/*
 * Finds out what keeps running under each kind of battle pause, and whether a pause resets the
 * progress towards healing. The fixture starts counting routines with different tags, so a count
 * that stands still for a second reveals a held routine. GetActiveThings turns one second of play
 * into a string that the tests compare with the expected one. A pause lasts as long as its
 * ScopedHold, which the tests release early to check that everything resumes.
 */
#include "engine/Step.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "tests/support/ArenaFixture.h"

namespace {
// Counts how often each of its routines runs.
class Counter : public Component {
public:
    std::map<std::string, int> Counts;
    // The name is taken by value because the coroutine outlives the call. A reference to the
    // caller's temporary string would dangle after the first wait.
    Routine Count(std::string name) {
        for (;; co_await Seconds(.1)) Counts[name]++;
    }
};
COMPONENT(Counter);

class PausesTest : public ArenaFixture {
protected:
    PausesTest() : counter(World::GetScene().AddChild("counter").AddComponent<Counter>()) {
        counter.Run(counter.Count("shots"));
        counter.Run(counter.Count("waves"), TimingTag::Zone);
        counter.Run(counter.Count("player skill"), player->GetRoutineGroupTag("Skill"));
        counter.Run(counter.Count("rival skill"), rival->GetRoutineGroupTag("Skill"));
        player->MaxHp = rival->MaxHp = 1000;
    }
    static void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) StepWorld();
    }
    static bool CanBeHurt(Hero& hero) {
        // Resetting the health first makes the result independent of earlier hits. The maximum of
        // 1000 leaves room for the 500.
        hero.SetHp(500);
        hero.Hit({.Agent = ObjectTag::Enemy, .Value = 1, .IsDirect = false});
        return hero.Hp < 500;
    }
    // Returns the names of everything that is active during the next second.
    std::string GetActiveThings() {
        std::string active;
        auto before = counter.Counts;
        Point startPosition = player->Position();
        player->SteerDirection = Direction::FromDegrees(0);
        Pass(1);
        // The map is sorted by name, so the routines appear in alphabetical order, and the
        // expected strings have to follow it.
        for (auto& [name, beats] : counter.Counts)
            if (beats > before[name]) active += name + ", ";
        if (player->Position() != startPosition) active += "player moves, ";
        if (CanBeHurt(*player)) active += "player is hurt, ";
        // The last entry has no trailing comma, which is why the expected strings without it end
        // in ", ".
        if (CanBeHurt(*rival)) active += "rival is hurt";
        return active;
    }

    Counter& counter;
};
}  // namespace

TEST_F(PausesTest, EachKindOfPauseStopsMoreThanThePreviousOne) {
    const std::string all = "player skill, rival skill, shots, waves, player moves, player is hurt, rival is hurt";
    BattleRules& rules = BattleRules::GetCurrent();
    struct {
        ScopedHold (BattleRules::*Pause)();
        const char* Active;
    } cases[] = {{&BattleRules::PauseRoutines, "shots, player moves, "},
                 {&BattleRules::PauseRoutinesAndHeroes, "shots, "},
                 {&BattleRules::PauseGameTime, ""}};
    EXPECT_EQ(GetActiveThings(), all);
    for (auto& c : cases) {
        ScopedHold pause = (rules.*c.Pause)();
        EXPECT_TRUE(BattleRules::IsPaused());
        EXPECT_EQ(GetActiveThings(), c.Active);
        pause.Release();
        EXPECT_FALSE(BattleRules::IsPaused());
        EXPECT_EQ(GetActiveThings(), all);
    }
}

// Pausing the game time keeps the progress towards healing. The other pauses reset it.
TEST_F(PausesTest, ChoosingACardDoesNotInterruptHealing) {
    BattleRules& rules = BattleRules::GetCurrent();
    struct {
        ScopedHold (BattleRules::*Pause)();
        bool KeepsProgress;
    } cases[] = {{&BattleRules::PauseRoutines, false},
                 {&BattleRules::PauseRoutinesAndHeroes, false},
                 {&BattleRules::PauseGameTime, true}};
    player->SetHealValue(.01f, int(AbilityType::Heal));
    for (auto& c : cases) {
        // Builds up progress before the pause, so that there is something to keep or to lose.
        Pass(Tuning().MinHeal + .1);
        player->SetHp(500);
        ScopedHold pause = (rules.*c.Pause)();
        Pass(5);
        EXPECT_EQ(player->Hp, 500);
        pause.Release();
        Pass(Tuning().SpeedHeal + .1);
        // The short wait is enough only if the earlier progress was kept. After a reset, healing
        // needs the additional MinHeal that passes below.
        EXPECT_EQ(player->Hp > 500, c.KeepsProgress);
        Pass(Tuning().MinHeal);
        EXPECT_GT(player->Hp, 500);
    }
}
