/*
 * Exercises how the content tables are read, checked and queried. Most tests write a few
 * tab-separated tables into a temporary folder, load them into the tables of Base and compare the
 * answers of the lookup functions with values worked out by hand. Base is shared by the whole
 * program, so a load replaces what earlier tests left there, and the fixture loads the game's
 * tables again at the end. Other tests need no small tables: they run the check on the game's own
 * folder, or convert single texts to records and back.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "content/Content.h"
#include "content/Receive.h"
#include "content/Settings.h"
#include "content/Stats.h"
#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/battle/Drop.h"
#include "content/battle/Zone.h"
#include "content/bosses/Titan.h"
#include "content/check/Check.h"
#include "content/database/Table.h"
#include "content/events/NewHero.h"
#include "content/progression/Banner.h"
#include "content/progression/Chest.h"
#include "content/progression/Equipment.h"
#include "content/progression/SetBonus.h"
#include "content/store/BattlePass.h"
#include "content/store/IdleReward.h"
#include "content/store/LuckyWheel.h"
#include "content/store/Money.h"
#include "engine/base/Files.h"

namespace {
// Small tables in a temporary folder. Cells are separated by spaces, and "_" is an empty cell.
class SmallTables {
public:
    // Each instance uses the same path, so the folder is deleted first. Otherwise, tables of an
    // earlier test would be loaded along with the new ones. For the same reason, two instances
    // must not be in use at once.
    explicit SmallTables(const std::string& schema) : folder(testing::TempDir() + "tables") {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        WriteFile(folder + "/schema.txt", schema);
    }
    SmallTables& Add(const std::string& table, std::string columns, std::vector<std::string> rows) {
        std::string text = "name " + columns;
        for (auto& row : rows) text += "\nrow " + row;
        // The order matters: if underscores became spaces first, the second step would turn them
        // into tabs and split the cell. "1 _" becomes the cell "1" and a cell with a single space.
        // Underscores in column names would be replaced too.
        std::ranges::replace(text, ' ', '\t');
        std::ranges::replace(text, '_', ' ');
        WriteFile(folder + "/" + table + ".tsv", text);
        return *this;
    }
    // Returns the errors of the content check, without the folder's name.
    std::vector<std::string> GetLoadErrors() const {
        std::vector<std::string> texts;
        // The extra 1 removes the slash after the folder. This needs errors that begin with the
        // folder's path, which leaves texts such as "Enemy.tsv:4: Id: ...".
        for (auto& error : ContentCheck(folder).Errors) texts.push_back(error.ToText().substr(folder.size() + 1));
        return texts;
    }
    // Drops the errors that LoadContent returns. Tests that examine them call LoadContent with the
    // folder themselves.
    void Load() const { LoadContent(folder); }
    const std::string folder;
};

// The path is relative, so the tests must run in the folder that contains assets. A file that
// cannot be read gives an empty schema instead of an exception.
std::string LoadGameSchema() { return ReadFile("assets/tables/schema.txt").value_or(""); }

class ContentLookupTest : public testing::Test {
protected:
    // Runs once after the last test of the suite. That is enough, because every test of this
    // fixture loads its own tables before it reads Base.
    static void TearDownTestSuite() { LoadContent("assets/tables"); }  // restores the game's tables for later tests
    SmallTables tables{LoadGameSchema()};
};
}  // namespace

TEST(Content, GameTablesHaveNoErrors) {
    // Captures the printed report, so that it appears in the output only as part of a failure.
    testing::internal::CaptureStdout();
    int errorCount = RunTableCheckCommand("assets/tables");
    std::string report = testing::internal::GetCapturedStdout();
    EXPECT_FALSE(errorCount) << report;
}

TEST(Content, ReportsErrorsWithTheirLocation) {
    // The small schema covers one rule per column: "has=0..2" demands a row for each of 0, 1 and
    // 2, "Enemy.Id[]" is a list of references to another table, and "?" permits an empty cell,
    // which is why the "_" in Shop causes no error.
    SmallTables tables(
        "Enemy\n  Id int unique\n  Hp int\n"
        "Zone\n  IdZone int has=0..2\n  IdEnemy Enemy.Id[]\n  Reward loot[]\n"
        "Shop\n  Product Product.Id? unique\n"
        "Product\n  Id text unique\n  Table text\n");
    tables.Add("Enemy", "Id Hp", {"1 50", "2 lots", "1 60"});
    tables.Add("Zone", "IdZone IdEnemy Reward Colour",
               {"0 1|2 Currency;Coin;5", "2 1|7 Hero;3|Currency;coin;5|Hero red"});
    tables.Add("Shop", "Product", {"gem", "_", "gold"});
    // Shop sells gem, but no row of it contains key, so the reference is also checked in the
    // opposite direction.
    tables.Add("Product", "Id Table", {"gem Shop", "key Shop"});
    EXPECT_EQ(tables.GetLoadErrors(),
              (std::vector<std::string>{
                  "Enemy.tsv:4: Id: \"1\" already exists in line 2",
                  "Enemy.tsv:3: Hp: \"lots\" is no whole number",
                  "Zone.tsv:1: Colour: is not a column of this table",
                  "Zone.tsv:1: IdZone: there is no row 1",
                  "Zone.tsv:3: IdEnemy: Enemy has no \"7\"",
                  "Zone.tsv:3: Reward: Hero has no \"3\"",
                  "Zone.tsv:3: Reward: \"Currency;coin;5\" would be read as \"Currency;Coin;5\"",
                  "Zone.tsv:3: Reward: \"Hero\" cannot be read",
                  "Shop.tsv:4: Product: Product has no \"gold\"",
                  "Product.tsv:3: Table: no row of Shop sells key",
              }));
    testing::internal::CaptureStdout();
    // Ten errors still give 1, so the result tells whether there are errors, and the number is
    // found only in the printed text.
    EXPECT_EQ(RunTableCheckCommand(tables.folder), 1);
    EXPECT_NE(testing::internal::GetCapturedStdout().find("4 tables, 10 errors"), std::string::npos);
}

// Checks the result of parsing content texts and converting them back. "!" means that a text is invalid.
TEST(Content, ParsesAndPrintsTexts) {
    // The record is passed by value, so each text is parsed into a fresh record, whose type also
    // selects the format.
    auto print = [](auto record, const char* text) { return FromText(text, record) ? ToText(record) : "!"; };
    struct Case {
        std::string Printed, Expected;
    };
    // Printing uses the normal form: "1;1;50" comes back with names, and surplus parts such as the
    // 5 of "Magnet;5" disappear. An unknown name is not invalid but becomes a default, so
    // "currency" prints as "Hp" and "Legend" as "Common". Missing or malformed numbers are
    // invalid. A comma is no decimal point, so "0,5" is read as 5. The longest number is 2^64 - 1,
    // the largest unsigned 64-bit value.
    for (auto& [printed, expected] : std::vector<Case>{
             {print(LootData(), "Currency;Coin;1000"), "Currency;Coin;1000"},
             {print(LootData(), "1;1;50"), "Currency;Diamond;50"},
             {print(LootData(), "Currency;Coin;18446744073709551615"), "Currency;Coin;18446744073709551615"},
             {print(LootData(), "Currency;Coin;-5"), "!"},
             {print(LootData(), "Currency;Coin"), "!"},
             {print(LootData(), "currency;Coin;1000"), "Hp"},
             {print(LootData(), "Equipment;Legend;3"), "Equipment;Common;3"},
             {print(LootData(), "Fragment;Random;10"), "Fragment;Random;10"},
             {print(LootData(), "Fragment;random;5"), "Fragment;MainWeapon;5"},
             {print(LootData(), "Magnet;5"), "Magnet"},
             {print(LootData(), "Pumpkin;20"), "Pumpkin;20"},
             {print(LootData(), "Hero;three"), "!"},
             {print(LootData(), ""), "Hp"},
             {print(ReceiveData(), "Buy;Diamond;300"), "Buy;Diamond;300"},
             {print(ReceiveData(), "Purchase;com.shop.hero_4"), "Purchase;com.shop.hero_4"},
             {print(ReceiveData(), "Daily"), "!"},
             {print(StatData(), "Stat;1.5"), "Hp;1.5"},
             {print(StatData(), ""), "!"},
             {print(StarData(), "Hp;0,5"), "Hp;5"},
             {print(AbilityUpData(), "Cooldown; 0.15"), "Cooldown;0.15"},
             {print(StatEntity(), "PerDmg;5,10,15"), "PerDmg;5,10,15"},
             {print(StatEntity(), "Dmg;1.5"), "!"},
             {print(StatEntity(), "Dmg;"), "!"},
             {print(MissionEntity(), "KillBoss;7"), "KillBoss;7"},
             {print(MissionEntity(), "Time"), "!"},
             {print(RewardRate(), "Fragment;Random;0.01"), "Fragment;Random;0.01"},
         })
        EXPECT_EQ(printed, expected);

    LootData ring(FragmentData{false, EquipmentType::Ring, 5});
    // Multiplies the amount, 5 * 3 = 15, and does not raise it to a power, which would give 125.
    ring.Pow(3);
    EXPECT_EQ(ToText(ring), "Fragment;Ring;15");
    StatData dmg{Stat::Dmg, 10};
    // Adds 10% of the original value three times: 10 * (1 + 3 * 0.1) = 13. Compound growth would
    // give 13.31.
    dmg.Calculator(3, 0.1f);
    EXPECT_FLOAT_EQ(dmg.Value, 13);
}

TEST(Content, RegistersEachTableOnce) {
    std::set<std::string> names;
    // insert returns false in second if the name is already in the set, so the failure names the
    // table that was registered again.
    for (auto& table : TableLoader::GetAll()) EXPECT_TRUE(names.insert(table.Name).second) << table.Name;
}

TEST(Content, SelectsVariantAOnlyIfTheSettingIsTheNumber1) {
    // Leading spaces and a plus sign are accepted, but the whole text has to be a number: "1x"
    // selects B, as do an empty text and any other number.
    for (auto* text : {"1", " 1", "+1"}) EXPECT_EQ(GetContentVariant(text), AbTestVariant::A) << text;
    for (auto* text : {"0", "2", "-1", "", "one", "1x"}) EXPECT_EQ(GetContentVariant(text), AbTestVariant::B) << text;
}

TEST_F(ContentLookupTest, CombinesWavesIntoLevelsAndZones) {
    const char* columns =
        "IdZone IdLevel Map Mission Reward LimitHp SubtractDmg IdWave MaxAmount Delay IdEnemy AmountSpawn "
        "IntervalSpawn "
        "HpBounus DmgBounus LimitDrop RateDrop MaxDrop WaveTime CameraSize";
    // Rows with the same IdZone and IdLevel form one level, whose shared values come from its
    // first row. Here level 0 of zone 0 takes Map 1 and the mission Kill from the second row, and
    // ignores Map 2 and Time;9 in the third. The last row repeats IdWave 1 and is dropped.
    tables
        .Add("ZoneB", columns,
             {"1 0 4 Time;60 Currency;Coin;5 0.3 0.5 0 9 0 1 5 1 0 0 0.9 0.1 3 0|60 0",
              "0 0 1 Kill _ 0.3 0.5 0 9 0 1|2 5|5 1 0 0 0.9 0.1 3 0 0",
              "0 0 2 Time;9 _ 0.8 0.5 1 9 0 1 10 1 0 0 0.9 0.1 3 0 12",
              "0 0 1 Kill _ 0.3 0.5 1 9 0 1 7 1 0 0 0.9 0.1 3 0 0"})
        .Load();
    EXPECT_EQ(Base::Zone.begin()->Id, 1) << "zones keep the order of their first rows";
    // The index is the zone's Id and not its position: zone 0 is stored second, and the missing Id
    // 2 throws below.
    auto& zone = Base::Zone[0];
    EXPECT_FLOAT_EQ(zone.LimitHp, 0.3f);
    auto& level = zone.Level[0];
    EXPECT_EQ(level.Map, 1);
    // The target is the sum of AmountSpawn over both waves: 5 + 5 for the two enemies of wave 0,
    // and 10 for wave 1. The dropped row would have raised it to 27.
    EXPECT_EQ(level.Mission, (MissionEntity{MissionType::Kill, 20})) << "the repeated wave does not count";
    EXPECT_EQ(level.Wave.size(), 2);
    // A CameraSize of 0 in the table stands for the default of 14.5.
    EXPECT_FLOAT_EQ(level.Wave[0].CameraSize, 14.5f);
    EXPECT_FLOAT_EQ(level.Wave[1].CameraSize, 12);
    EXPECT_EQ(Base::Zone[1].Level[0].Mission.Seconds, 60);
    EXPECT_THROW(Base::Zone[2], std::out_of_range);
}

TEST_F(ContentLookupTest, FindsTournamentRanksAndTheirRewards) {
    // Entry i of Points is the score at which a player has i stars in that rank. Rank 0 has no
    // points, so no score leads to it.
    std::vector<std::string> ranks{"0 - 0 _", "1 - 3 0|10|20|30", "2 - 3 50|60|70|80"};
    tables.Add("Tournament", "RankId RankName MaxStar Points", ranks);
    tables.Add("TournamentRank", "RankId MaxStar Power", {"1 3 0|10|20|30", "2 3 50|60|70|80"});
    tables.Add("TournamentReward", "RankId StarId RewardRankUp RewardVictory RewardDefeat RewardSeason",
               {"0 0 Magnet _ _ _", "1 2 Bomb _ _ _"});
    tables.Load();
    struct Case {
        int Points;
        RankStarPair Standing;
    };
    // Reaching a threshold exactly is enough (20 gives star 2). Scores between two ranks, such as
    // 40, keep the last star of the lower rank, and scores outside the table are limited to its
    // first and last standing.
    for (auto& [points, standing] :
         std::vector<Case>{{15, {1, 1}}, {20, {1, 2}}, {40, {1, 3}}, {50, {2, 0}}, {-5, {1, 0}}, {1000, {2, 3}}})
        EXPECT_EQ(Base::FindRankByPoint(points), standing) << points;
    // Power is compared without rounding: 49.5 stays below the 50 of rank 2.
    EXPECT_EQ(Base::FindRankByPower(49.5f), (RankStarPair{1, 3}));
    EXPECT_EQ(Base::GetRankReward({1, 2}).RewardRankUp[0].Type, LootType::Bomb);
    EXPECT_EQ(Base::GetRankReward({2, 1}).RewardRankUp[0].Type, LootType::Magnet) << "rank 0 is the fallback";
}

TEST_F(ContentLookupTest, FindsTheRowForAScoreOrARankOrACount) {
    // The Ids 7, 3 and 5 are deliberately unsorted, to show that the row is chosen by the
    // threshold in Rank. Scores below 0 use the first row.
    tables.Add(
        "RankPvP",
        "Rank TypeChance HpMin HpMax DamageMin DamageMax CountAbilityMin CountAbilityMax HeroChance PowerRangeMin "
        "PowerRangeMax Id HpBonus DmgBonus petChance",
        {"0 1 0 0 0 0 0 0 0 0 0 7 0 0 0", "100 1 0 0 0 0 0 0 0 0 0 3 0 0 0", "300 1 0 0 0 0 0 0 0 0 0 5 0 0 0"});
    // Top is the last place of a range, counted from 1, while the function counts places from 0.
    // So place 10 is the 11th player and gets Hero;5, and place 11 already belongs to the row 101.
    // Places after the last range also get its reward.
    tables.Add("RewardSeson", "Top Reward",
               {"1 Hero;1", "2 Hero;2", "3 Hero;3", "4 Hero;4", "11 Hero;5", "101 Hero;6"});
    // Openings 10 and 30 use the rows 1 and 3, which is the opening divided by ten. Openings such
    // as 7 and 25, which are no multiples of ten, use row 0.
    tables.Add("HeroChest", "Id SpecialOpen HeroRarity NotOwnHeroRarity HeroBannerRarity Cost1 Cost10",
               {"0 0 0 0 0 0 0", "1 0 0 0 0 0 0", "2 0 0 0 0 0 0", "3 0 0 0 0 0 0"});
    // The numbers are costs of single steps and add up: the steps are reached at 10, 10 + 20 = 30
    // and 30 + 30 = 60 kills. The result is the index of the step, or -1 before the first.
    tables.Add("BattlePass", "Enemy Free Premium", {"10 _ _", "20 _ _", "30 _ _"});
    // The rates count per minute. After 10 minutes there are 25 coins but only 0.1 fragments, and
    // an amount below 1 ends the list, so the runes after it are missing too. After 200 minutes, 2
    // fragments are complete and all three rewards appear.
    tables.Add("IdleReward", "ZoneID MinTime MaxTime QuickClaimTime Reward1h QuickClaimPrice",
               {"0 0 0 0 Currency;Coin;2.5|Fragment;Hat;0.01|Currency;Rune;9 0",
                "1 0 0 0 Currency;Coin;1|Equipment;Epic;1|Currency;Rune;9 0"});
    tables.Load();

    struct Case {
        int Input;
        // A common type for all lookups, so that one loop can call them. It also converts the
        // whole number to the float that idle takes.
        std::function<int(int)> Function;
        int Expected;
    };
    auto bracket = [](int points) { return Base::GetRankForPoints(points).Id; };
    // Reads the first reward, so it must not be used for places whose list is empty. That is why
    // -1 is tested separately below.
    auto season = [](int place) { return int(Base::GetSeasonReward(place)[0].GetIdOrAmount()); };
    auto chest = [](int opening) { return Base::GetHeroChestOdds(opening).Id; };
    auto pass = [](int kills) { return FindLastReachedStep(Base::BattlePass, kills); };
    auto idle = [](float minutes) { return int(Base::IdleReward[0].GetAccumulatedRewards(minutes).size()); };
    for (auto& [input, function, expected] : std::vector<Case>{
             {-1, bracket, 7}, {0, bracket, 7}, {99, bracket, 7}, {100, bracket, 3}, {5000, bracket, 5}, {1, season, 2},
             {3, season, 4},   {10, season, 5}, {11, season, 6},  {500, season, 6},  {0, chest, 0},      {7, chest, 0},
             {10, chest, 1},   {25, chest, 0},  {30, chest, 3},   {0, pass, -1},     {10, pass, 0},      {29, pass, 0},
             {30, pass, 1},    {60, pass, 2},   {999, pass, 2},   {0, idle, 0},      {10, idle, 1},      {200, idle, 3},
         })
        EXPECT_EQ(function(input), expected) << "input " << input;
    EXPECT_TRUE(Base::GetSeasonReward(-1).empty()) << "players without a place get no reward";
    EXPECT_EQ(ToText(Base::IdleReward[0].GetAccumulatedRewards(12)[0]), "Currency;Coin;30");
    EXPECT_EQ(Base::IdleReward[1].GetAccumulatedRewards(10).size(), 1u)
        << "equipment cannot accumulate and ends the list";
}

TEST_F(ContentLookupTest, ConvertsSettingsToTheRequestedType) {
    // "_" inside a cell becomes a space, so Sizes contains "1, 2 ,3". Numbers are read without the
    // spaces, while texts keep them.
    tables.Add("General", "Name Value",
               {"Sizes 1,_2_,3", "Tall TRUE", "Share 0.5", "Few 3-4", "One 5-5", "Some 1.5-2", "Nothing _"});
    tables.Load();
    const GeneralTable& settings = Base::General;
    EXPECT_EQ(settings.Get("Sizes", std::vector<int>()), (std::vector{1, 2, 3}));
    EXPECT_EQ(settings.Get("Sizes", std::vector<std::string>()), (std::vector<std::string>{"1", " 2 ", "3"}));
    EXPECT_TRUE(settings.Get("Tall", false));
    EXPECT_FLOAT_EQ(settings.Get("Share", 0.f), .5f);
    EXPECT_EQ(settings.Get("Other", 4), 4);
    EXPECT_EQ(settings.GetRandomFromRange("Other", 4), 4);

    std::set<int> drawn;
    // If 3 and 4 are equally likely, 200 draws practically never miss one of them. The end of a
    // range is included for whole numbers and excluded for fractions, so Few can give 4 but Some
    // stays below 2.
    for (int i = 0; i < 200; i++) {
        drawn.insert(settings.GetRandomFromRange("Few", 0));
        EXPECT_EQ(settings.GetRandomFromRange("One", 0), 5);
        float some = settings.GetRandomFromRange("Some", 0.f);
        EXPECT_TRUE(some >= 1.5f && some < 2) << some;
    }
    EXPECT_EQ(drawn, (std::set{3, 4}));

    // The default is only for settings that do not exist. One that exists but does not fit the
    // requested type throws, so that a mistake in the table is not hidden by the default.
    EXPECT_THROW(settings.Get("Tall", 0), std::invalid_argument);
    EXPECT_THROW(settings.Get("One", false), std::invalid_argument);
    EXPECT_THROW(settings.Get("Nothing", std::vector<int>()), std::invalid_argument);
    EXPECT_THROW(settings.GetRandomFromRange("Share", 0.f), std::invalid_argument);
}

TEST_F(ContentLookupTest, ReportsOnlySeriousErrorsWhenLoading) {
    tables.Add("Gold", "Id Quantity Tag Price", {"0 5 hot 0", "1 5 None 0"});
    tables.Add("Chest", "Type Cost TimeFree MaxSpecial Rarity Equipment", {"Royal 300 0 0 _ _", "Royal 500 0 0 _ _"});
    tables.Add("EnemyB", "Id Hp Dmg SpeedMove BodyDmg RangeAttack DelayAttack Capacity Exp ExpPvp Rarity",
               {"1 9 0 0 0 0 0 0 0 0 boss", "1 9 0 0 0 0 0 0 0 0 Boss"});
    tables.Add("SetEquipment", "Type Number Data", {"Bat 2 nonsense"});
    tables.Add("LuckyWheel", "Id Type Amount Rarity Title Desc", {"0 Magnet|Bomb 1 1 _ _", "1 _ 1 1 _ _"});
    // Equal messages count once, so the test does not depend on how many of the rows with a
    // repeated key are reported.
    std::set<std::string> messages;
    for (auto& error : LoadContent(tables.folder))
        if (error.Line) messages.insert(error.Message);
    EXPECT_EQ(messages, (std::set<std::string>{"Rarity: \"boss\" is no MonsterRarity", "its key is duplicated",
                                               "Type: must not be empty"}));
    // Text that cannot be read leaves the stat at None, and the expected messages above do not
    // include it.
    EXPECT_EQ(Base::SetEquipment[SetEquipmentType::Bat][0].Stat.Type, Stat::None);
    // The cell lists two rewards where one is expected, and the first is used.
    EXPECT_EQ(Base::LuckyWheel[0].Reward.Type, LootType::Magnet);
    EXPECT_EQ(Base::Gold[0].Tag, PackageTag::Hot) << "an unknown name becomes the first enumerator";
    EXPECT_EQ(Base::Gold[1].Tag, PackageTag::None);
    EXPECT_EQ(Base::Chest[ChestType::Royal].Cost, 300) << "the first of two rows with the same key counts";
}

TEST_F(ContentLookupTest, GrowingChanceIsCertainInTheLastRow) {
    tables.Add("RandomCollection", "Count Percent", {"5 0", "1 0", "3 0"}).Load();
    int misses = 0;
    // All rows have 0 percent, so luck cannot cause a hit: the third roll hits because the last of
    // the three rows is certain. The function changes misses, and a hit sets it back to 0, which
    // is why the pattern repeats.
    for (bool hit : {false, false, true, false, false, true})
        EXPECT_EQ(RollGrowingChance(Base::RandomCollection, misses), hit);
    EXPECT_EQ(misses, 0);
    misses = -7;
    EXPECT_FALSE(RollGrowingChance(Base::RandomCollection, misses)) << "an invalid count is treated as 0";
}

TEST_F(ContentLookupTest, RejectsDuplicateRewardsForARankAndStar) {
    tables.Add("TournamentReward", "RankId StarId RewardRankUp RewardVictory RewardDefeat RewardSeason",
               {"1 2 _ _ _ _", "1 2 _ _ _ _"});
    // Looks for this one message, because a folder with a single table may cause further errors.
    // The pair of rows must be reported once and not once per row.
    auto isExpected = [](const FileError& error) { return error.Message == "rank 1 with star 2 is duplicated"; };
    EXPECT_EQ(std::ranges::count_if(LoadContent(tables.folder), isExpected), 1);
}

TEST_F(ContentLookupTest, RejectsPetsWithDuplicateStats) {
    // "Foo" is no known stat and becomes the first one, Hp. Together with "Hp;4", the pet then has
    // Hp twice.
    tables.Add("Pet", "Id Attack Range DelayAttack DelaySkill PerDmgSkill Cost PerAttack Base LevelUp",
               {"3 0 0 0 0 0 Shop 0 Foo;3|Hp;4 _"});
    EXPECT_EQ(std::ranges::count(LoadContent(tables.folder), "pet 3 has Hp twice", &FileError::Message), 1);
}

TEST_F(ContentLookupTest, ReplacesOnlyTheHeroIdMinusOneWithTheBannerHero) {
    tables
        .Add("NewHeroModeExchange", "Id XValue Limit Reward Product",
             {"0 0 1 Hero;-1|Pet;-1|Hero;5|Hero;-1 _", "1 0 1 _ shop.new"})
        .Load();
    Base::SetBannerHero(9);
    std::vector<int64_t> ids;
    for (auto& reward : Base::NewHeroModeExchange[0].Reward) ids.push_back(reward.GetIdOrAmount());
    EXPECT_EQ(ids, (std::vector<int64_t>{9, -1, 5, 9}));
    // The hero 5 is on the banner for a moment, although the third reward names it too. Replacing
    // the previous banner hero by its id would now turn that reward into 12.
    Base::SetBannerHero(5);
    Base::SetBannerHero(12);
    ids.clear();
    for (auto& reward : Base::NewHeroModeExchange[0].Reward) ids.push_back(reward.GetIdOrAmount());
    EXPECT_EQ(ids, (std::vector<int64_t>{12, -1, 5, 12}))
        << "a hero named by the reward must stay, even after being on the banner";
    // Returns a pointer to the row, or null if no row has the product. Upper and lower case are
    // distinct, and an empty product must not find row 0, whose own product is empty.
    EXPECT_EQ(FindProductRow(Base::NewHeroModeExchange, "shop.new")->Id, 1);
    EXPECT_EQ(FindProductRow(Base::NewHeroModeExchange, ""), nullptr) << "free packages have no product";
    EXPECT_EQ(FindProductRow(Base::NewHeroModeExchange, "Shop.new"), nullptr);
}
