#include <set>

#include "battle/fighters/Player.h"
#include "content/arena/Bot.h"
#include "content/battle/LevelUp.h"
#include "engine/Step.h"
#include "engine/screen/Screen.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "modes/arena/Contender.h"
#include "modes/arena/LostPoints.h"
#include "modes/shared/freeforall/Lobby.h"
#include "modes/shared/freeforall/RankTimeUp.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"
#include "ui/battle/hud/UIAbilityHud.h"

using ArenaTest = Profile;

namespace {
// A hero in the arena that learns an ability with each new level.
class ArenaLearningTest : public Profile {
protected:
    ArenaLearningTest() {
        LoadScreens();
        Object& screen = World::GetScene().AddChild("screen").AddComponent<Screen>().Owner();
        roulette = Template::Find("UIAbilityHud")->Instantiate(screen).GetComponent<UIAbilityHud>();
        player.giantation = &player.Owner().AddChild("giantation");
        contender.StartLearningAbilities(*roulette);
    }
    ~ArenaLearningTest() override { World::ReplaceScene("test"); }

    static void Wait(int steps) {
        for (int i = 0; i < steps; i++) StepWorld();
    }
    // Gives the hero the experience for its next level.
    void LevelUp() { contender.IncreasePoint(Base::LevelUp[player.Level].Exp - player.Progress); }

    Player& player = World::GetScene().AddChild("player").AddComponent<Player>();
    Contender& contender = player.Owner().AddComponent<Contender>();
    UIAbilityHud* roulette = nullptr;
    const std::map<int, int>& learnt = player.LearntAbilities.Ability;
    int completed = 0;
    Subscription completion = On::LevelUpComplete.Listen([this] { completed++; });
};
}  // namespace

TEST_F(ArenaTest, LostPointsGoToTheKillerOrAreDroppedAsStars) {
    using enum LostPoints::FightType;
    struct Case {
        LostPoints::FightType Fight;
        int Points, Lost, ToKiller, AsStars;
    };
    for (Case c : {Case{PlayerWins, 200, 30, 0, 30}, Case{PlayerLoses, 200, 30, 22, 8},
                   Case{AmongBots, 200, 40, 30, 10}, Case{Simulated, 200, 40, 40, 0}, Case{AmongBots, 0, 0, 0, 0}}) {
        LostPoints lostPoints = LostPoints::Calculate(c.Points, c.Fight);
        EXPECT_EQ(std::tuple(lostPoints.Total, lostPoints.GivenToKiller, lostPoints.DroppedAsStars),
                  std::tuple(c.Lost, c.ToKiller, c.AsStars));
    }
    EXPECT_EQ(LostPoints::SplitPointsAcrossStars(7, 3), (std::vector{3, 2, 2}));
    EXPECT_EQ(LostPoints::SplitPointsAcrossStars(2, 8), std::vector{2});
    EXPECT_TRUE(LostPoints::SplitPointsAcrossStars(0, 8).empty());
}

TEST_F(ArenaTest, PointsChangeTheLevelByAtMostOne) {
    Object& object = World::GetScene().AddChild("hero");
    Hero& hero = object.AddComponent<Hero>();
    hero.giantation = &object.AddChild("giantation");
    Contender& contender = object.AddComponent<Contender>();
    int first = Base::LevelUp[0].Exp, second = Base::LevelUp[1].Exp;

    contender.IncreasePoint(first + second + 5);
    EXPECT_EQ(std::pair(hero.Level, hero.Progress), std::pair(1, second + 5));
    contender.IncreasePoint(0);
    EXPECT_EQ(std::pair(hero.Level, hero.Progress), std::pair(2, 5));
    EXPECT_FLOAT_EQ(hero.Size, 1.2f);
    EXPECT_FLOAT_EQ(hero.RotateSpeed, 1.2f);

    contender.DecreasePoint(6);
    EXPECT_EQ(std::pair(hero.Level, hero.Progress), std::pair(1, second - 1));
    EXPECT_EQ(hero.Points, first + second - 1);
    EXPECT_FLOAT_EQ(hero.Size, 1.1f);
    World::ReplaceScene("test");
}

TEST_F(ArenaLearningTest, HeroLearnsTheAbilityShownByTheRoulette) {
    LevelUp();
    Wait(58);
    EXPECT_TRUE(learnt.empty());
    Wait(15);
    ASSERT_EQ(learnt.size(), 1u);
    EXPECT_TRUE(Contains(Base::LevelUp[1].Ability, learnt.begin()->first)) << learnt.begin()->first;
    EXPECT_EQ(completed, 0) << "the roulette still shows the ability";
    Wait(30);
    EXPECT_EQ(completed, 1);
}

TEST_F(ArenaLearningTest, OnlyLevelsReachedForTheFirstTimeTeachAnAbility) {
    constexpr int twoRoulettes = 240;  // number of steps; longer than two runs of the roulette
    auto countLearnt = [&] {
        int count = 0;
        for (auto [ability, level] : learnt) count += level;
        return count;
    };
    Wait(twoRoulettes);
    EXPECT_EQ(countLearnt(), 0);

    LevelUp();
    LevelUp();
    Wait(1);
    EXPECT_TRUE(roulette->Owner().IsSelfActive());
    Wait(twoRoulettes);
    EXPECT_EQ(countLearnt(), 2) << "the second roulette starts after the first";
    EXPECT_EQ(completed, 2);
    EXPECT_FALSE(roulette->Owner().IsSelfActive());

    contender.DecreasePoint(player.Progress + 1);
    ASSERT_EQ(player.Level, 1);
    LevelUp();
    ASSERT_EQ(player.Level, 2);
    Wait(twoRoulettes);
    EXPECT_EQ(countLearnt(), 2) << "the hero had reached this level before";

    LevelUp();
    Wait(twoRoulettes);
    EXPECT_EQ(countLearnt(), 3);
}

TEST_F(ArenaTest, OpponentsMatchTheBracketAndAreUnique) {
    const RankPvPEntity& bracket = Base::RankPvP[1];
    Save::User.name = Base::BotName[0].BotName;
    for (int lobby = 0; lobby < 20; lobby++) {
        std::vector<HeroPvpData> opponents;
        std::set<std::string> names{Save::User.name};
        std::set<int> heroes{Save::Hero.Skin};
        for (int i = 0; i < 5; i++) {
            opponents.push_back(Lobby::GetHeroData(bracket.Rank, opponents));
            EXPECT_TRUE(names.insert(opponents.back().Name).second) << opponents.back().Name;
            EXPECT_TRUE(heroes.insert(opponents.back().IdHero).second) << opponents.back().IdHero;
            EXPECT_GE(opponents.back().Hp, bracket.HpMin);
            EXPECT_LE(opponents.back().Hp, bracket.HpMax);
        }
    }
}

TEST_F(ArenaTest, ShortensLongNamesBetweenCharacters) {
    EXPECT_EQ(ShortenName("Bánh Mì 9", 9), "Bánh Mì 9");
    EXPECT_EQ(ShortenName("Bánh Mì 99", 9), "Bánh Mì 9...");
}
