#include "app/check/Refunds.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"

// If levels cost more at a higher rarity, a reset after fusing refunds more than the player has paid.
TEST(Refunds, ReportsProfitFromFusingAndResetting) {
    const std::string folder = testing::TempDir() + "refunds", file = folder + "/Rarity.tsv";
    std::filesystem::remove_all(folder);
    std::filesystem::copy("assets/tables", folder);
    auto getErrorsWithPrices = [&](const std::string& prices) {
        std::string table = *ReadFile(file);
        const std::string epic = "Epic\tEpic\t3\t100 | 170";
        table.replace(table.find(epic), epic.size(), "Epic\tEpic\t3\t" + prices);
        WriteFile(file, table);
        FileErrors errors;
        LoadContent(folder);
        Schema schema(folder, errors);
        ConsistencyCheck check(folder, schema, AbTestVariant::A, errors);
        CheckEquipmentRefunds(check);
        return errors;
    };
    EXPECT_TRUE(getErrorsWithPrices("100 | 170").empty());
    FileErrors errors = getErrorsWithPrices("100 | 230");
    ASSERT_EQ(errors.size(), 3u) << "one error for each lower rarity";
    EXPECT_TRUE(errors[0].ToText().ends_with("fused from Common and then reset would refund more than it cost"))
        << errors[0].ToText();
    std::filesystem::remove_all(folder);
    LoadContent("assets/tables");  // restores the tables for the next test
}
