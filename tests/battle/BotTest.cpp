#include <gtest/gtest.h>

#include "battle/fighters/Bot.h"
#include "battle/map/MapEdges.h"
#include "content/Content.h"
#include "content/progression/Pet.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "tests/support/Templates.h"

namespace {
// Sends all bots to the middle.
class Orders : public Component, public BotTactics {
public:
    bool CanSeeTarget(const Bot&) override { return true; }
    float GetFleeChance(float) override { return 0; }
    Point GetAttackPosition(const Bot& bot) override { return bot.GetWalkablePositionNear({0, 0}, 2); }
};
COMPONENT(Orders)

class BotTest : public testing::Test {
protected:
    BotTest() {
        LoadBattleTemplates();
        static const std::vector<FileError> faults = LoadContent("assets/tables");
        Begin();
    }
    void Begin() {
        SeedRandom(7);
        World::ReplaceScene("bots");
        Object& battle = World::GetScene().AddChild("battle");
        battle.Add<Camera>();
        battle.Add<MapEdges>();
        orders = &battle.Add<Orders>();
    }
    Bot& Enter(int hero, Point where, int pet = -1) {
        Bot& bot = *Template::Find("Prefabs/Bot")->Instantiate(World::GetScene()).Get<Bot>();
        bot.Owner().Position = where;
        bot.PvpInfo = {.IdHero = hero, .Hp = 100'000, .Damage = 50, .IdPet = pet};
        bot.Tactics = orders;
        bot.Set();
        return bot;
    }
    // Whether somebody who has nothing to fight with is hurt within half a minute.
    bool IsAnybodyHurt() {
        Bot& victim = Enter(0, {0, 0});
        for (int i = 0; i < 30 * 60 && victim.Hp == victim.MaxHp; i++) StepWorld();
        return victim.Hp < victim.MaxHp;
    }

    Orders* orders = nullptr;
};
}  // namespace

TEST_F(BotTest, EveryKitAndWeaponHurtsAHeroByItself) {
    for (auto& ability : Base::Ability) {
        if (ability.Index < Constant::HeroAbilityMin) continue;
        Begin();
        bool isKit = ability.Index < Constant::WeaponAbilityMin;
        Bot& bot = Enter(isKit ? ability.Index - Constant::HeroAbilityMin : 0, {5, 0});
        bot.Picks.AcceptAbility(ability.Index);
        EXPECT_TRUE(IsAnybodyHurt()) << NameOf(ability.Type);
    }
}

TEST_F(BotTest, HisPetFightsForHim) {
    for (auto& pet : Base::Pet) {
        Begin();
        Enter(0, {5, 0}, pet.Id);
        EXPECT_TRUE(IsAnybodyHurt()) << pet.Id;
    }
}

TEST_F(BotTest, HisPicksLeadThroughAllBranchesToTheUltimate) {
    Bot& bot = Enter(6, {0, 0});
    int own = Constant::HeroAbilityMin + 6;
    for (int i = 0; i < 20; i++) bot.PickRandomAbility({Constant::HeroAbilityMin + 1});
    EXPECT_TRUE(bot.GetEvolutions(own)[Ultimate]);
    EXPECT_EQ(bot.Picks.GetLevelEvolution(own), Base::Ability[own].Evolution.size() + 1);
    EXPECT_EQ(bot.Picks.GetLevelAbility(Constant::HeroAbilityMin + 1), 0) << "another hero's own";
}

TEST_F(BotTest, HeStandsWhileFrozenAndGoesOnAfterwards) {
    Bot& bot = Enter(0, {8, 0});
    StepWorld();
    bot.Freeze(1, ObjectTag::Enemy);
    for (int i = 0; i < 50; i++) StepWorld();
    EXPECT_NEAR(bot.Position().X, 8, .2f);
    for (int i = 0; i < 200; i++) StepWorld();
    EXPECT_LT(Distance(bot.Position(), {0, 0}), 3);
}

TEST_F(BotTest, NeitherHeNorHisPetDoesAnyHarmWhileFrozen) {
    Bot& bot = Enter(0, {5, 0}, Base::Pet.begin()->Id);
    bot.Picks.AcceptAbility(Constant::HeroAbilityMin);
    bot.Freeze(31, ObjectTag::Enemy);
    EXPECT_FALSE(IsAnybodyHurt());
    EXPECT_TRUE(IsAnybodyHurt()) << "he has thawed";
}
