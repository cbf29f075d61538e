#include <set>

#include "engine/Step.h"
#include "engine/base/Files.h"
#include "engine/world/World.h"
#include "modes/arena/season/RewardSeson.h"
#include "modes/shared/BotStrength.h"
#include "modes/tournament/lists/UITournament_LeaderboardView.h"
#include "modes/tournament/season/Matchmaking.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/SceneRoot.h"
#include "save/events/Tournament.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/PlayerStat.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"
#include "save/player/User.h"
#include "server/AuthProvider.h"
#include "server/HttpServer.h"
#include "services/account/AuthenticatorService.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"

namespace {
const Template& Root() {
    std::vector<FileError> errors;
    if (!Template::Find("Test/Season"))
        Template::Load(ParseMarkup("Test/Season Screen fill SceneRoot", "season-test.ui", errors), true, errors);
    return *Template::Find("Test/Season");
}

class SeasonTest : public Profile {
protected:
    SeasonTest() {
        LoadScreens();
        World::ReplaceScene("test");
        screen = &Root().Instantiate(World::GetScene());
    }
    ~SeasonTest() { World::ReplaceScene("test"); }

    template <class T>
    T& Create(const char* name) {
        Object& object = Template::Find(name)->Instantiate(*screen);
        SceneRoot::GetCurrent()->InitPanels(object);
        return *object.GetComponent<T>();
    }
    static void SetStanding(RankStarPair standing, int points) {
        Save::Tournament.Rank = standing.Rank;
        Save::Tournament.Star = standing.Star;
        Save::Tournament.Point = points;
    }
    static void Run(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) StepWorld();
    }
    Object* screen;
};

bool IsNear(int drawn, double expected, Vec spread) {
    return drawn >= expected * (1 + spread.X) - 1 && drawn <= expected * (1 + spread.Y) + 1;
}
bool IsIn(int drawn, IntRange range) { return drawn >= range.Min && drawn < range.Max; }
}  // namespace

TEST_F(SeasonTest, OpponentsMatchThePlayersRankOrStrength) {
    struct Case {
        const char* Name;
        RankStarPair Standing, Row;
        int Level, MinMatchingPlayer, MaxMatchingPlayer;
    };
    const Case cases[] = {
        {"unranked", {0, 0}, {1, 0}, 0, 100, 100},
        {"weaker than his rank", {6, 3}, {6, 3}, 0, 0, 0},
        {"weaker than his rank, though he has no star in it", {6, 0}, {6, 0}, 40, 0, 0},
        {"stronger than his rank", {1, 0}, {1, 0}, 200, 30, 70},
        {"beyond the table", {11, 7}, {8, 3}, 0, 0, 0},
    };
    for (auto& c : cases) {
        SetStanding(c.Standing, 0);
        Save::Skin.FindHero(0)->Level = c.Level;
        ASSERT_TRUE(c.Level != 40 || Base::FindRankByPower(PlayerStat().Power()).Star > 0) << c.Name;
        auto& row = *Base::GetOpponentByRank(c.Row.Rank, c.Row.Star);
        const GameConfig& t = Tuning();
        const bool isRanked = c.Standing.Rank > 0;
        const Vec hpSpread =
            isRanked ? t.Tournament_FindOpponentOverCaseHpMul : t.Tournament_FindOpponentNoRankCaseHpMul;
        const Vec damageSpread =
            isRanked ? t.Tournament_FindOpponentOverCaseDamageMul : t.Tournament_FindOpponentNoRankCaseDamageMul;
        int matchingPlayer = 0;
        std::set<int> heroes;
        for (int i = 0; i < 100; i++) {
            auto [hero, gear] = Matchmaking::FindRandomOpponent().value();
            auto [hp, damage] = GetBotStatsMatchingPlayer(hero.IdHero);
            bool matchesPlayer = IsNear(hero.Hp, hp, hpSpread) && IsNear(hero.Damage, damage, damageSpread);
            EXPECT_TRUE(matchesPlayer || (IsIn(hero.Hp, row.HpRange) && IsIn(hero.Damage, row.DmgRange))) << c.Name;
            EXPECT_EQ(Base::Equipment[hero.MainWeaponId].Type, EquipmentType::MainWeapon);
            for (size_t slot = 0; slot < gear.size(); slot++) EXPECT_EQ(gear[slot].Type(), Matchmaking::Slots[slot]);
            matchingPlayer += matchesPlayer;
            heroes.insert(hero.IdHero);
        }
        EXPECT_GE(matchingPlayer, c.MinMatchingPlayer) << c.Name;
        EXPECT_LE(matchingPlayer, c.MaxMatchingPlayer) << c.Name;
        EXPECT_GT(heroes.size(), 1u) << c.Name;
    }
}

TEST_F(SeasonTest, BotStrengthIncludesThePlayersArmorAndCriticalHits) {
    auto getBotStrength = [] { return GetBotStatsMatchingPlayer(0); };
    auto raiseArtifact = [](ArtifactBuffType buff) {
        Save::Artifact.LevelArtifactDic[Base::GetArtifact(buff).Id] = 10;
    };
    float hp = DamageUtils::GetMaxHpHero(), damage = DamageUtils::GetDamageHero();
    EXPECT_FLOAT_EQ(getBotStrength().Hp, hp);
    EXPECT_FLOAT_EQ(getBotStrength().Damage, damage);

    raiseArtifact(ArtifactBuffType::ReduceTakeDamage);
    float taken = 1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage);
    EXPECT_LT(taken, 1);
    EXPECT_FLOAT_EQ(getBotStrength().Hp * taken, hp) << "both lose the same share of their health";
    raiseArtifact(ArtifactBuffType::Crit);
    EXPECT_GT(getBotStrength().Damage, damage);
}

TEST_F(SeasonTest, PlayerPowerIgnoresTheLevelsOfARun) {
    const HeroEntity& row = Base::Hero[0];
    Save::Hero.Level = 15;
    EXPECT_EQ(PlayerStat().Hp, row.Hp);
    Save::Skin.FindHero(0)->Level = 10;
    EXPECT_NEAR(PlayerStat().Hp, row.Hp * (1 + 10 * row.PerHp), 1);
    EXPECT_NEAR(PlayerStat().Damage, row.Dmg * (1 + 10 * row.PerDmg), 1);

    int hp = PlayerStat().Hp, damage = PlayerStat().Damage;
    Save::Artifact.LevelArtifactDic[Base::GetArtifact(ArtifactBuffType::Hp).Id] = 10;
    EXPECT_GT(PlayerStat().Hp, hp);
    EXPECT_EQ(PlayerStat().Damage, damage);
}

TEST_F(SeasonTest, RankViewAnimatesTheChangeOfRank) {
    struct Case {
        RankStarPair Before;
        int Points, Change, Now;
        const char *Line, *Name;
        float Fill;
        double Seconds;
    };
    const Case cases[] = {
        {{1, 0}, 250, -100, 150, "250 <color=red>-100</color>", "Bronze ", .5f, .85},
        {{1, 0}, 250, 200, 450, "250 <color=green>+200</color>", "Bronze 1", .5f, 1.15},
        {{1, 3}, 1150, 200, 1350, "1150 <color=green>+200</color>", "Silver ", .5f, 1.9},
        {{2, 0}, 1240, -100, 1140, "1240 <color=red>-100</color>", "Bronze 3", .8f, .85},
        {{8, 3}, 9400, 200, 9600, "9400 <color=green>+200</color>", "Moon champion 3", 1, 1.15},
        {{8, 3}, 9600, -100, 9500, "9600 <color=red>-100</color>", "Moon champion 3", 1, .85},
        {{0, 0}, 0, 200, 1440, "1440/1500", "Silver ", .8f, 2.95},
        // The player has received the first rank although the last duel was lost.
        {{0, 0}, 0, -100, 1440, "1440/1500", "Silver ", .8f, 2.95},
    };
    auto& view = Create<UITournament_RankView>("UITournament_RankView");
    for (auto& c : cases) {
        SetStanding(Base::FindRankByPoint(c.Now), c.Now);
        RoutineHandle playing = view.StartRankChangeAnimation(c.Change, c.Before, c.Points);
        EXPECT_EQ(view.txtPoint->GetShownText(), c.Line);
        Run(c.Seconds - .05);
        EXPECT_FALSE(playing.IsDone()) << c.Line;
        Run(.3);
        EXPECT_TRUE(playing.IsDone()) << c.Line;
        EXPECT_EQ(view.txtRankName->GetShownText(), c.Name);
        EXPECT_NEAR(view.imgProgressFilled->Amount, c.Fill, .001) << c.Line;
    }
}

TEST_F(SeasonTest, RewardViewGrantsAllRewardsAndMergesEqualOnes) {
    auto& rewardView = Create<UITournament_RewardView>("UITournament_RewardView");
    uint64_t coins = Save::User.Currency[CurrencyType::Coin];
    rewardView.SetReward({{CurrencyType::Coin, 30}, {LootType::Hero, int64_t(3)}, {CurrencyType::Coin, 12}});
    EXPECT_EQ(Save::User.Currency[CurrencyType::Coin], coins + 42);
    EXPECT_TRUE(Save::Skin.FindHero(3));
    EXPECT_EQ(rewardView.Owner().FindComponentsInChildren<UIRewardItem>().size(), 2u);

    Save::Pet.Open(1, true);
    int food = Save::User.Fragment[EquipmentType::Pet];
    rewardView.SetReward({{LootType::Pet, int64_t(1)}});
    EXPECT_EQ(Save::User.Fragment[EquipmentType::Pet], food + 100) << "replaces a pet that the player already owns";
}

TEST_F(SeasonTest, LeaderboardSortsRowsAndPinsThePlayersRow) {
    // the player's ID is empty while signed out
    std::vector<ArenaRankModel> entries{{"", "Me", "", 5, 150}};
    for (int place = 100; place >= 1; place--)
        entries.push_back({"other", "<size=900>" + std::string(256, 'W'), "", 1000 - place, place});
    auto& board = Create<UITournament_LeaderboardView>("UITournament_LeaderboardView");
    board.SetView(entries);
    Run(.1);
    EXPECT_EQ(board.scrollView->GetCount(), 100);
    EXPECT_EQ(board.selfRankItem->txtRank->GetShownText(), "150");
    EXPECT_LT(board.Owner().FindComponentsInChildren<UITournament_RankItem>().size(), 20u);
    ASSERT_TRUE(board.scrollView->FindVisibleRow(3));
    auto& third = *board.scrollView->FindVisibleRow(2)->GetComponent<UITournament_RankItem>();
    EXPECT_EQ(third.iconRank->Pic.Name(), "IconRank/3");
    EXPECT_TRUE(third.txtName->Plain);
    EXPECT_EQ(third.txtName->GetShownText().size(), 32u) << "longer names are cut";
    auto& fourth = *board.scrollView->FindVisibleRow(3)->GetComponent<UITournament_RankItem>();
    EXPECT_FALSE(fourth.iconRank->Owner().IsSelfActive());
    EXPECT_EQ(fourth.txtMedal->GetShownText(), "996");
}

TEST_F(SeasonTest, LeaderboardUpdatesThePinnedRowAfterASignIn) {
    auto start = Game().StartServices();
    while (!start.IsDone()) Step();
    auto& account = *Game().GetService<IAuthenticatorService>();
    auto& board = Create<UITournament_LeaderboardView>("UITournament_LeaderboardView");
    board.SetView({{{"first", "Ada", "", 90, 1}, {"second", "Bao", "", 50, 2}}});
    EXPECT_FALSE(board.selfRankItem->Owner().IsSelfActive());
    account.SetSignedInUser({.UserId = "first"});
    EXPECT_EQ(board.selfRankItem->txtMedal->GetShownText(), "90");
    account.SetSignedInUser({.UserId = "second"});
    EXPECT_EQ(board.selfRankItem->txtMedal->GetShownText(), "50");
    account.User.reset();
}

TEST_F(SeasonTest, RewardRowsShowAMedalOrALabel) {
    auto& row = Create<RewardSeson>("RewardSeson");
    row.Set(-1, "1");
    EXPECT_EQ(row.txtTop->GetShownText(), "???");
    row.Set(3, "3");
    EXPECT_FALSE(row.txtTop->Owner().IsSelfActive());
    row.Set(10, "10-49");
    EXPECT_TRUE(row.txtTop->Owner().IsSelfActive() && !row.medalIcon->Owner().IsSelfActive());
}

TEST_F(SeasonTest, RejectsInvalidOrLargePortraits) {
    auto readSample = [](const std::string& name) { return ReadFile("tests/modes/portraits/" + name).value(); };
    std::map<std::string, std::string> files{{"/good", readSample("small.png")},
                                             {"/jpeg", readSample("small.jpg")},
                                             {"/wide", readSample("wide.png")},
                                             {"/cut", readSample("small.png").substr(0, 40)},
                                             {"/heavy", readSample("small.png") + std::string(1 << 20, 'x')},
                                             {"/words", "no picture"}};
    struct : IRequestHandler {
        const std::map<std::string, std::string>* Files;
        size_t AuthorizeAndGetMaxBodySize(const HttpServerRequest&) override { return 0; }
        HttpServerResponse HandleRequest(const HttpServerRequest& request) override {
            return {200, Files->at(request.Path)};
        }
    } pictureHandler;
    pictureHandler.Files = &files;
    HttpServer server({}, pictureHandler);
    auto& portrait = *Create<UITournament_RankItem>("UITournament_RankItem").imgAvatar;
    auto loads = [&](const std::string& address) {
        portrait.LoadWithoutHostCheck(address);
        while (portrait.IsLoading()) StepWorld();
        return portrait.IsLoaded();
    };
    for (auto& [path, file] : files)
        EXPECT_EQ(loads("http://127.0.0.1:" + std::to_string(server.Port()) + path), path == "/good" || path == "/jpeg")
            << path;
    EXPECT_FALSE(loads("file:///etc/passwd"));
    files["/cut"] = files["/good"];
    EXPECT_TRUE(loads("http://127.0.0.1:" + std::to_string(server.Port()) + "/cut")) << "a failed download is repeated";

    std::string localAddress = "http://127.0.0.1:" + std::to_string(server.Port()) + "/good?2";
    portrait.Load(localAddress);
    while (portrait.IsLoading()) StepWorld();
    EXPECT_FALSE(portrait.IsLoaded()) << "portraits must not load from local addresses";
}

TEST_F(SeasonTest, LoadsPortraitsOnlyFromTheSignInProvider) {
    EXPECT_TRUE(IsProfilePictureUrl("https://lh3.googleusercontent.com/a/ada"));
    for (const char* address :
         {"", "http://lh3.googleusercontent.com/a", "https://lh3.googleusercontent.com",
          "https://lh3.googleusercontent.com.example.org/", "https://lh3.googleusercontent.com@localhost/",
          "https://example.org/https://lh3.googleusercontent.com/"})
        EXPECT_FALSE(IsProfilePictureUrl(address)) << address;
}
