// Edits the game's own tables with typical mistakes. The check must report each mistake with its location.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <regex>

#include "content/Content.h"
#include "content/check/Check.h"
#include "engine/base/Files.h"

namespace {
// Also the first cell of that row, so an Edit can select the header like any other row and rename
// a column.
const std::string HeaderRow = "name";  // the row with the column names

struct Edit {
    // Row is the text in the first cell of the row, Column is the name in the header, and Cell
    // replaces the old content.
    std::string Table, Row, Column, Cell;
    std::string Message;  // beginning of the error message
};

// Each test works on a fresh copy of the complete tables. Their other rows stay correct, so errors
// can be traced to the edits.
class WrongTablesTest : public testing::Test {
protected:
    WrongTablesTest() {
        // A folder left by an aborted run has to go first, because copy fails if a file already
        // exists at the target.
        std::filesystem::remove_all(folder);
        std::filesystem::copy("assets/tables", folder);
    }
    ~WrongTablesTest() {
        std::filesystem::remove_all(folder);
        LoadContent("assets/tables");  // restores the game's tables for later tests
    }

    std::string GetFilePath(const std::string& table) const { return folder + "/" + table + ".tsv"; }

    // Changes a cell, and returns the number of its line.
    int ApplyEdit(const Edit& edit) const {
        FileErrors none;
        Sheet sheet;
        EXPECT_TRUE(sheet.Load(folder, edit.Table, none)) << edit.Table;
        sheet.Rows.insert(sheet.Rows.begin(), {0, sheet.Columns});
        std::string text;
        int line = 0, edited = 0;
        for (auto& row : sheet.Rows) {
            line++;
            // If several rows have the same name, all are changed and the line of the last one is
            // returned.
            if (row.Cells[0] == edit.Row) {
                // An unknown column throws here, so a misspelt edit cannot pass unnoticed.
                row.Cells[sheet.FindColumnIndex(edit.Column).value()] = edit.Cell;
                edited = line;
            }
            for (auto& cell : row.Cells) text += cell + "\t";
            // Each cell was followed by a tab. The last tab of the row becomes the line break, so
            // the cells "a" and "b" end up as "a\tb\n".
            text.back() = '\n';
        }
        EXPECT_GT(edited, 0) << edit.Table << " has no row " << edit.Row;
        // Overwrites the table in the copied folder. The next edit of the same table reads this
        // file again, so edits add up.
        WriteFile(sheet.File, text);
        return edited;
    }

    // Applies all edits before it runs the check once, which is much less work than a check for
    // each edit. The edits of one list must therefore not hide each other's errors. Additional
    // errors are accepted, because one mistake can cause several.
    void ExpectErrors(const std::vector<Edit>& edits) const {
        std::vector<int> lines;
        for (auto& edit : edits) lines.push_back(ApplyEdit(edit));
        // With a line break before the first error and after each one, the search below matches
        // only whole beginnings of lines. Otherwise, an error in QuestDaily.tsv could be taken for
        // one in Daily.tsv.
        std::string allErrors = "\n";
        for (auto& error : ContentCheck(folder).Errors) allErrors += error.ToText().substr(folder.size() + 1) + "\n";
        for (size_t i = 0; i < edits.size(); i++) {
            const Edit& edit = edits[i];
            // After a column is renamed, the error mentions the new name: GemCost renamed to
            // GoldCost is reported as "GoldCost: is duplicated".
            std::string column = edit.Row == HeaderRow ? edit.Cell : edit.Column;
            // There is no line break at the end, so an expected message may stop early. "must be
            // within 1.." fits whatever the upper limit is.
            std::string expected =
                "\n" + edit.Table + ".tsv:" + std::to_string(lines[i]) + ": " + column + ": " + edit.Message;
            EXPECT_NE(allErrors.find(expected), allErrors.npos) << expected << "\nis not in" << allErrors;
        }
    }

    const std::string folder = testing::TempDir() + "wrong-tables";
};
}  // namespace

TEST_F(WrongTablesTest, ReportsInvalidCells) {
    // Each of these mistakes concerns a cell or its column: a wrong format, a value out of range,
    // an unknown reference, a repeated value or a list in the wrong order. A row may occur twice
    // if the edits change different columns, like pouch in Gold, where Quantity and Price are
    // reported in the same line.
    ExpectErrors({
        {"Achievement", "Lose", "Target", "3 | 3", "each entry must be higher than the previous one"},
        {"BingoMission", "Login", "Target", "3 | 3", "each entry must be higher than the previous one"},
        {"Chest", "royal", "Equipment", "1 | -1 | 1", "must be within 0.."},
        {"Daily", "day-1", "Reward", "Pumpkin;-5", "\"Pumpkin;-5\" is negative"},
        {"Daily", "day-2", "Reward", "Fragment;Hat;-5", "\"Fragment;Hat;-5\" is negative"},
        {"Daily", "day-3", "Reward", "Currency;Coin;-5", "\"Currency;Coin;-5\" cannot be read"},
        {"Daily", "day-4", "Reward", "777", "\"777\" has a number where a name belongs"},
        {"Daily", "day-5", "Reward", "Currency;99;5", "\"Currency;99;5\" has a number where a name belongs"},
        {"DailyBossConfig", "round-1", "BattleTime", "0", "must be within 1.."},
        {"DropGGE", "zone-0", "CoinMin", "900", "is more than CoinMax"},
        {"Elvolve", HeaderRow, "GemCost", "GoldCost", "is duplicated"},
        {"EnemyB", "EnemyNormal", "Hp", "0", "must be within 1.."},
        {"EnemyB", "EnemyNormal", "SpeedMove", "nan", "\"nan\" is no number"},
        {"Enemy", "EnemyNormal", "Hp", "-5", "must be within 1.."},
        {"Equipment", "bat-hat", "Bonus2", "", "must not be empty"},
        {"Equipment", "thor-hat", "Type", "-5", "\"-5\" is no EquipmentType"},
        {"Gem", "pouch", "Product", "com.brevix.quarlo.plenth.gem_0",
         "\"com.brevix.quarlo.plenth.gem_0\" already exists in line 3"},
        {"Gold", "pouch", "Quantity", "-100", "must be within 1.."},
        {"Gold", "pouch", "Price", "-90", "must be within 1.."},
        {"HalloweenMission", "mission-0", "Target", "-3", "must be within 1.."},
        {"IdleReward", "zone-9", "QuickClaimTime", "0", "must be within 1.."},
        {"Language", "vi", "Language", "", "\"\" is no text"},
        {"LuckyWheel", "coins", "Rarity", "-20", "must be within 0.."},
        {"MapConfig", "zone-7", "MapId", "12", "must be within 0..11"},
        {"MilestoneRewardEntity", "chest-4", "Value", "26", "must be within 0..25"},
        {"MilestoneRewardEntity", "chest-3", "Value", "14", "\"14\" already exists in line 4"},
        {"NewBlackMarket", "coins", "Price", "Pumpkin;5", "\"Pumpkin;5\" cannot be read"},
        {"Offer", "starter", "Sale", "100", "must be within 0..99"},
        {"PizzaDropConfig", "drops", "Drop_Boss", "5 | 10", "needs an entry for each LevelBF"},
        {"QuestB", "quest-0", "Reward", "", "must not be empty"},
        {"QuestDaily", "daily-0", "Target", "-1", "must be within 1.."},
        {"QuestDailyB", "daily-4", "Reward", "Currency;Coin;0", "\"Currency;Coin;0\" is no reward"},
        {"Rarity", "Epic", "Amount", "4", "must be within 0..3"},
        {"RookieReward", "milestone-1", "Rewards", "", "must not be empty"},
        {"SetEquipment", "bat-2", "Data", "Ability;777", "AbilityB has no \"777\""},
        {"TitanShop", "ware-0", "Medal", "-1200", "must be within 0.."},
        {"ZoneB", "0-1-1", "IdWave", "0", "\"0\" already exists in line "},
        {"ZoneB", "3110-0-0", "LimitDrop", "0.25 | 0.5 | 0.9", "each entry must be lower than the previous one"},
        {"ZoneB", "3110-0-0", "WaveTime", "200 | 10", "each entry must be higher than the previous one"},
    });
}

TEST_F(WrongTablesTest, ReportsInconsistentRowsAndTables) {
    // These cells are readable on their own but contradict another cell, row or table, or a rule
    // of the game. For example, a sale of 50% halves the price, so players get twice the value for
    // their money and XValue has to be 2, not 4.
    ExpectErrors({
        {"Achievement", "Lose", "Reward", "Hero;1 | Pet;1", "all rewards must have the same type"},
        {"Daily", "day-7", "Reward", "Currency;Coin;1", "day 7 must contain Hero;3"},
        {"DailyBossEnemy", "bull", "Elite", "20", "a boss cannot be a companion"},
        {"DailyBossEnemy", "colossus", "Id", "104", "must be a boss"},
        {"Equipment", "thor-mainweapon", "Type", "Hat", "there is no weapon for "},
        {"IdleReward", "zone-3", "QuickClaimTime", "60", "must be 240"},
        {"IdleReward", "zone-3", "Reward1h", "Currency;Coin;0 | Currency;Rune;1",
         "a reward stays below 1 even after MaxTime"},
        {"Offer", "supreme", "XValue", "4", "a sale of 50% is X2"},
        {"Quest", "quest-1", "Target", "1099", "is beyond the last zone, or a zone's last level"},
        {"Quest", "quest-38", "Target", "71", "is beyond the last zone, or a zone's last level"},
        {"Quest", "quest-39", "Target", "1", "must be higher than in earlier quests of this type"},
        {"QuestDaily", "daily-0", "Type", "WatchAdsEnergy", "the game does not count WatchAdsEnergy"},
        {"RookieMission", "Checkin", "Reward", "-1|-1|-1|-1|-1|-1|-1|-1|-1", "there is no reward on day 1"},
        {"RookieMission", "UpgradeEquipment", "Target", "5|-1|-1|-1|-1|-1|-1|-1|-1", "must be the number of pieces"},
        {"RookieReward", "milestone-4", "Point", "9000", "is more than all missions give"},
        {"TitanAbility", "SelenaWisp", "Type", "Shield", "the ability has a different type in Ability"},
        {"TitanMission", "mission-4", "Type", "BecomeTitan", "BecomeTitan must have the Id 3"},
        {"TopPvP", "place-0", "Reward", "Hero;2", "can only contain currencies, not Hero;2"},
        {"TopPvP", "place-5", "Reward", "Currency;Coin;1", "needs medals in the last row"},
        {"TournamentRank", "rank-8", "MaxStar", "0", "needs rank 8"},
        {"VipMember", "normal", "Daily_Reward", "Hero;1", "can only contain currencies"},
    });
}

TEST_F(WrongTablesTest, ReportsErrorsInTablesOfAbTestVariantB) {
    // The same mistake as in Achievement above. It must be found in the B table as well, so the
    // check cannot be limited to the tables of a single variant.
    ExpectErrors({{"AchievementB", "Lose", "Reward", "Hero;1 | Pet;1", "all rewards must have the same type"}});
}

TEST_F(WrongTablesTest, ReportsMissingRowsAtTheHeader) {
    std::string text = ReadFile(GetFilePath("RookieMission")).value();
    // The row has to begin with this word, because everything before it stays in the file. The
    // deletion includes the line break, so no empty line remains that could cause an error of its
    // own.
    size_t row = text.find("KillEnemy");
    WriteFile(GetFilePath("RookieMission"), text.erase(row, text.find('\n', row) + 1 - row));
    FileErrors errors = ContentCheck(folder).Errors;
    // Stops the test here if the list is empty, because the next line reads its first entry.
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_EQ(errors[0].ToText(), GetFilePath("RookieMission") + ":1: Type: there is no row KillEnemy");
}

TEST_F(WrongTablesTest, ReportsAMedalShopWithoutTheHeroOfTheEvent) {
    // Coins are a valid reward for a ware. The mistake only shows when the rewards of the whole
    // shop are considered, and so the error is reported at the header and not at the edited row.
    ApplyEdit({"NewHeroModeShop", "ware-0", "Reward", "Currency;Coin;1"});
    FileErrors errors = ContentCheck(folder).Errors;
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_EQ(errors[0].ToText(), GetFilePath("NewHeroModeShop") + ":1: Reward: needs the hero of the event");
}

// Reports currencies and other types that exist in the code but that players cannot obtain.
TEST_F(WrongTablesTest, ReportsTypesThatPlayersCannotObtain) {
    // None of the new cells is invalid by itself. Together, the edits take away the last ways to
    // get the types listed below. The ware with a Limit of 0 stays in its table, so the check must
    // consider whether players can reach a row, not just whether it exists.
    ApplyEdit({"Daily", "day-8", "Reward", "Currency;Coin;2000"});
    ApplyEdit({"VipMember", "normal", "Daily_Reward", "Currency;Coin;1500"});
    ApplyEdit({"TitanShop", "ware-9", "Limit", "0"});
    ApplyEdit({"Hero", "SantaClaus", "Cost", "Shop"});
    std::vector<std::string> messages;
    for (auto& error : ContentCheck(folder).Errors) messages.push_back(error.ToText());
    // These errors belong to no single table. They name the game's folder instead of the copy and
    // have no line, so the texts are compared in full and without removing the folder.
    const std::string messageStart = "assets/tables: no row that players can reach contains the ";
    EXPECT_EQ(messages, (std::vector{messageStart + "currency Energy", messageStart + "currency FreeADSTicket",
                                     messageStart + "Cost Buy of Hero"}));
}

TEST_F(WrongTablesTest, ReportsEmptyTables) {
    // Keeps the header with its columns, so that the lack of rows is the only error.
    WriteFile(GetFilePath("TitanShop"), "name\tId\tReward\tLimit\tMedal\n");
    FileErrors errors = ContentCheck(folder).Errors;
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_EQ(errors[0].ToText(), GetFilePath("TitanShop") + ":1: needs 1 rows or more");
}

TEST_F(WrongTablesTest, ReportsEventsWithoutPackages) {
    const std::vector<std::string> tables{"HalloweenExchange", "ChristmasExchange", "TitanExchange",
                                          "DailyBossExchange", "NewHeroModeExchange"};
    // The products are changed in memory for all five tables and written once after the loop.
    std::string products = ReadFile(GetFilePath("Product")).value();
    for (const std::string& table : tables) {
        const std::string text = ReadFile(GetFilePath(table)).value();
        // Keeps the header and its line break, and removes all rows.
        WriteFile(GetFilePath(table), text.substr(0, text.find('\n') + 1));
        // Products name the table that sells them, and would be reported if no row there did. The
        // pattern starts at the line break before a product and ends before the next one, so whole
        // lines disappear without leaving gaps, and the header in the first line cannot match.
        // "\\b" keeps longer names that begin with the table's name.
        products = std::regex_replace(products, std::regex("\n[^\n]*\t" + table + "\\b[^\n]*"), "");
    }
    WriteFile(GetFilePath("Product"), products);
    const FileErrors errors = ContentCheck(folder).Errors;
    for (const std::string& table : tables) {
        const std::string expected = GetFilePath(table) + ":1: needs a package";
        // Counts the exact text, so each table must be reported once, while errors about other
        // consequences of the missing rows are permitted.
        EXPECT_EQ(std::ranges::count(errors, expected, &FileError::ToText), 1) << expected;
    }
}

TEST_F(WrongTablesTest, IgnoresAByteOrderMark) {
    // These three bytes are the byte order mark of UTF-8, which some editors put at the start of a
    // file. If it were read as text, it would become part of the first column's name.
    WriteFile(GetFilePath("Gold"), "\xEF\xBB\xBF" + ReadFile(GetFilePath("Gold")).value());
    EXPECT_TRUE(ContentCheck(folder).Errors.empty());
}
