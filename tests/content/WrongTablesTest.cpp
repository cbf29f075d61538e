// The game's own tables, spoilt as somebody who edits them may spoil them. The check must name each edit with its
// place.
#include <gtest/gtest.h>

#include <filesystem>

#include "content/Content.h"
#include "content/check/Check.h"
#include "engine/base/Files.h"

namespace {
const std::string Head = "name";  // as a row: the one that names the columns

struct Edit {
    std::string Table, Row, Column, Cell;
    std::string Says;  // the start of it
};

class WrongTables : public testing::Test {
protected:
    WrongTables() {
        std::filesystem::remove_all(folder);
        std::filesystem::copy("assets/tables", folder);
    }
    ~WrongTables() {
        std::filesystem::remove_all(folder);
        LoadContent("assets/tables");  // for whoever comes next
    }

    std::string FileOf(const std::string& table) const { return folder + "/" + table + ".tsv"; }

    // Puts the cell there, and returns the line in which it stands now.
    int Make(const Edit& edit) const {
        FileErrors none;
        Sheet sheet;
        EXPECT_TRUE(sheet.Load(folder, edit.Table, none)) << edit.Table;
        sheet.Rows.insert(sheet.Rows.begin(), {0, sheet.Columns});
        std::string text;
        int line = 0, edited = 0;
        for (auto& row : sheet.Rows) {
            line++;
            if (row.Cells[0] == edit.Row) {
                row.Cells.at(sheet.FindColumn(edit.Column)) = edit.Cell;
                edited = line;
            }
            for (auto& cell : row.Cells) text += cell + "\t";
            text.back() = '\n';
        }
        EXPECT_GT(edited, 0) << edit.Table << " has no row " << edit.Row;
        WriteFile(sheet.File, text);
        return edited;
    }

    void ExpectNamed(const std::vector<Edit>& edits) const {
        std::vector<int> lines;
        for (auto& edit : edits) lines.push_back(Make(edit));
        std::string all = "\n";
        for (auto& fault : ContentCheck(folder).Errors) all += fault.ToText().substr(folder.size() + 1) + "\n";
        for (size_t i = 0; i < edits.size(); i++) {
            const Edit& edit = edits[i];
            std::string column = edit.Row == Head ? edit.Cell : edit.Column;
            std::string said =
                "\n" + edit.Table + ".tsv:" + std::to_string(lines[i]) + ": " + column + ": " + edit.Says;
            EXPECT_NE(all.find(said), all.npos) << said << "\nis not in" << all;
        }
    }

    const std::string folder = testing::TempDir() + "wrong-tables";
};
}  // namespace

TEST_F(WrongTables, InOneCell) {
    ExpectNamed({
        {"Achievement", "Lose", "Target", "3 | 3", "must rise from entry to entry"},
        {"BingoMission", "Login", "Target", "3 | 3", "must rise from entry to entry"},
        {"Chest", "royal", "Equipment", "1 | -1 | 1", "must lie within 0.."},
        {"Daily", "day-1", "Reward", "Pumpkin;-5", "\"Pumpkin;-5\" is below 0"},
        {"Daily", "day-2", "Reward", "Fragment;Hat;-5", "\"Fragment;Hat;-5\" is below 0"},
        {"Daily", "day-3", "Reward", "Currency;Coin;-5", "\"Currency;Coin;-5\" cannot be read"},
        {"Daily", "day-4", "Reward", "777", "\"777\" has a number where a name belongs"},
        {"Daily", "day-5", "Reward", "Currency;99;5", "\"Currency;99;5\" has a number where a name belongs"},
        {"DailyBossConfig", "round-1", "BattleTime", "0", "must lie within 1.."},
        {"DropGGE", "zone-0", "CoinMin", "900", "is more than CoinMax"},
        {"Elvolve", Head, "GemCost", "GoldCost", "stands there twice"},
        {"EnemyB", "EnemyNormal", "Hp", "0", "must lie within 1.."},
        {"EnemyB", "EnemyNormal", "SpeedMove", "nan", "\"nan\" is no number"},
        {"Enemy", "EnemyNormal", "Hp", "-5", "must lie within 1.."},
        {"Equipment", "bat-hat", "Bonus2", "", "must not be empty"},
        {"Equipment", "thor-hat", "Type", "-5", "\"-5\" is no EquipmentType"},
        {"Gem", "pouch", "Product", "com.brevix.quarlo.plenth.gem_0",
         "\"com.brevix.quarlo.plenth.gem_0\" stands already in line 3"},
        {"Gold", "pouch", "Quantity", "-100", "must lie within 1.."},
        {"Gold", "pouch", "Price", "-90", "must lie within 1.."},
        {"HalloweenMission", "mission-0", "Target", "-3", "must lie within 1.."},
        {"IdleReward", "zone-9", "QuickClaimTime", "0", "must lie within 1.."},
        {"Language", "vi", "Language", "", "\"\" is no text"},
        {"LuckyWheel", "coins", "Rarity", "-20", "must lie within 0.."},
        {"MapConfig", "zone-7", "MapId", "10", "must lie within 0..9"},
        {"MilestoneRewardEntity", "chest-4", "Value", "26", "must lie within 0..25"},
        {"NewBlackMarket", "coins", "Price", "Pumpkin;5", "\"Pumpkin;5\" cannot be read"},
        {"Offer", "starter", "Sale", "100", "must lie within 0..99"},
        {"PizzaDropConfig", "drops", "Drop_Boss", "5 | 10", "needs an entry for each LevelBF"},
        {"QuestB", "quest-0", "Reward", "", "must not be empty"},
        {"QuestDaily", "daily-0", "Target", "-1", "must lie within 1.."},
        {"QuestDailyB", "daily-4", "Reward", "Currency;Coin;0", "\"Currency;Coin;0\" is no reward"},
        {"Rarity", "Epic", "Amount", "4", "must lie within 0..3"},
        {"RookieReward", "milestone-1", "Rewards", "", "must not be empty"},
        {"SetEquipment", "bat-2", "Data", "Ability;777", "AbilityB has no \"777\""},
        {"TitanShop", "ware-0", "Medal", "-1200", "must lie within 0.."},
        {"ZoneB", "0-1-1", "IdWave", "0", "\"0\" stands already in line "},
        {"ZoneB", "3110-0-0", "LimitDrop", "0.25 | 0.5 | 0.9", "must fall from entry to entry"},
        {"ZoneB", "3110-0-0", "WaveTime", "200 | 10", "must rise from entry to entry"},
    });
}

TEST_F(WrongTables, BetweenRowsAndTables) {
    ExpectNamed({
        {"Achievement", "Lose", "Reward", "Hero;1 | Pet;1", "they must be of one kind"},
        {"Daily", "day-7", "Reward", "Currency;Coin;1", "day 7 is promised to bring Hero;3"},
        {"DailyBossEnemy", "bull", "Elite", "20", "a boss cannot be a companion"},
        {"DailyBossEnemy", "colossus", "Id", "104", "must be a boss"},
        {"Equipment", "thor-mainweapon", "Type", "Hat", "there is no weapon for "},
        {"IdleReward", "zone-3", "Reward1h", "Currency;Coin;0 | Currency;Rune;1", "one of them never comes"},
        {"Offer", "supreme", "XValue", "4", "a sale of 50% is X2"},
        {"Quest", "quest-1", "Target", "1099", "is beyond the last zone, or a zone's last level"},
        {"Quest", "quest-38", "Target", "71", "is beyond the last zone, or a zone's last level"},
        {"Quest", "quest-39", "Target", "1", "asks for nothing new"},
        {"QuestDaily", "daily-0", "Type", "WatchAdsEnergy", "nothing counts WatchAdsEnergy"},
        {"RookieMission", "Checkin", "Reward", "-1|-1|-1|-1|-1|-1|-1|-1|-1", "there is none on day 1"},
        {"RookieMission", "UpgradeEquipment", "Target", "5|-1|-1|-1|-1|-1|-1|-1|-1", "must say how many pieces"},
        {"RookieReward", "milestone-4", "Point", "9000", "is more than the missions bring"},
        {"TitanAbility", "SelenaWisp", "Type", "Shield", "this ability is another one in Ability"},
        {"TitanMission", "mission-4", "Type", "BecomeTitan", "BecomeTitan is counted under the Id 3"},
        {"TopPvP", "place-0", "Reward", "Hero;2", "can be currencies only, not Hero;2"},
        {"TopPvP", "place-5", "Reward", "Currency;Coin;1", "needs medals in the last row"},
        {"TournamentRank", "rank-8", "MaxStar", "0", "needs rank 8"},
        {"VipMember", "normal", "Daily_Reward", "Hero;1", "can bring only currencies"},
    });
}

TEST_F(WrongTables, InTheVariantThatIsPlayed) {
    ExpectNamed({{"AchievementB", "Lose", "Reward", "Hero;1 | Pet;1", "they must be of one kind"}});
}

TEST_F(WrongTables, AMissingRowStandsWithTheHead) {
    std::string text = ReadFile(FileOf("RookieMission")).value();
    size_t row = text.find("KillEnemy");
    WriteFile(FileOf("RookieMission"), text.erase(row, text.find('\n', row) + 1 - row));
    FileErrors found = ContentCheck(folder).Errors;
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].ToText(), FileOf("RookieMission") + ":1: Type: there is no row KillEnemy");
}

// What the game knows and nobody can get to is as good as not there.
TEST_F(WrongTables, WhatNobodyCanReach) {
    Make({"Daily", "day-8", "Reward", "Currency;Coin;2000"});
    Make({"VipMember", "normal", "Daily_Reward", "Currency;Coin;1500"});
    Make({"TitanShop", "ware-9", "Limit", "0"});
    Make({"Hero", "SantaClaus", "Cost", "Shop"});
    std::vector<std::string> said;
    for (auto& fault : ContentCheck(folder).Errors) said.push_back(fault.ToText());
    const std::string nowhere = "assets/tables: no row that players can reach has the ";
    EXPECT_EQ(said, (std::vector{nowhere + "currency Energy", nowhere + "currency FreeADSTicket",
                                 nowhere + "Cost Buy of Hero"}));
}

TEST_F(WrongTables, AnEmptyShop) {
    WriteFile(FileOf("TitanShop"), "name\tId\tReward\tLimit\tMedal\n");
    FileErrors found = ContentCheck(folder).Errors;
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].ToText(), FileOf("TitanShop") + ":1: needs 1 rows or more");
}

TEST_F(WrongTables, AByteOrderMarkDoesNoHarm) {
    WriteFile(FileOf("Gold"), "\xEF\xBB\xBF" + ReadFile(FileOf("Gold")).value());
    EXPECT_TRUE(ContentCheck(folder).Errors.empty());
}
