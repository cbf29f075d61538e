#include "app/balance/WeeklyIncome.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "content/check/Check.h"
#include "engine/base/Files.h"
#include "save/Tuning.h"

namespace {
// Returns the table of rarities without the upgrade prices after `level`.
std::string RemoveHigherLevels(size_t level, const std::string& rarities) {
    std::string result;
    std::istringstream lines(rarities);
    for (std::string line; std::getline(lines, line); result += line + "\n") {
        constexpr size_t upgradeColumn = 3, fragmentColumn = 4;
        std::istringstream cells(line);
        std::string cell, row;
        for (size_t column = 0; std::getline(cells, cell, '\t'); column++) {
            size_t end = 0;
            for (size_t i = 0; i < level && end != cell.npos; i++) end = cell.find(" | ", end + 1);
            bool isList = column == upgradeColumn || column == fragmentColumn;
            row += (column ? "\t" : "") + (isList ? cell.substr(0, end) : cell);
        }
        line = row;
    }
    return result;
}
}  // namespace

TEST(WeeklyIncome, ReportsUnaffordableHeroesAndCoinsThatCannotBeSpent) {
    const std::string folder = testing::TempDir() + "weeks", file = folder + "/Rarity.tsv";
    std::filesystem::remove_all(folder);
    std::filesystem::copy("assets/tables", folder);
    LoadTuning(AbTestVariant::B);
    auto getErrors = [&] {
        FileErrors errors;
        LoadContent(folder);
        Schema schema(folder, errors);
        ConsistencyCheck check(folder, schema, AbTestVariant::B, errors);
        PrintAndCheckWeeklyIncome(check);
        return errors;
    };
    EXPECT_TRUE(getErrors().empty());
    WriteFile(file, RemoveHigherLevels(20, *ReadFile(file)));
    std::string heroes = *ReadFile(folder + "/Hero.tsv"), price = "Buy;Diamond;";
    WriteFile(folder + "/Hero.tsv", heroes.insert(heroes.find(price) + price.size(), "9"));
    FileErrors errors = getErrors();
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_TRUE(errors[0].ToText().ends_with("is too expensive for players who never pay")) << errors[0].ToText();
    EXPECT_NE(errors[1].ToText().find("coins exceed the cost of all remaining upgrades in week"), std::string::npos);
    std::filesystem::remove_all(folder);
    LoadContent("assets/tables");  // restores the tables for the next test
}
