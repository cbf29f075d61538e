// Tests of the game's own tables for modes and events.
#include <filesystem>

#include "content/Content.h"
#include "content/battle/Ability.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/Halloween.h"
#include "engine/base/Files.h"
#include "save/Tuning.h"
#include "tests/support/Profile.h"

namespace {
class ModeTablesTest : public Profile {
protected:
    void TearDown() override { LoadContent("assets/tables"); }  // restores the game's tables for later tests

    void CopyTables() const {
        std::filesystem::remove_all(copy);
        std::filesystem::copy("assets/tables", copy);
    }
    std::string GetFilePath(const std::string& table) const { return copy + "/" + table + ".tsv"; }

    const std::string copy = testing::TempDir() + "mode-tables";
};
}  // namespace

TEST_F(ModeTablesTest, ReportsMissingTitanRules) {
    CopyTables();
    std::string text = ReadFile(GetFilePath("TitanConfig")).value();
    WriteFile(GetFilePath("TitanConfig"), text.substr(0, text.find('\n')));
    FileErrors errors = LoadContent(copy);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_EQ(errors[0].Message, "has no rows");
}

TEST_F(ModeTablesTest, BotsUseOnlyAbilitiesOfTheirMode) {
    for (int id : Tuning().ListIdAbility) EXPECT_TRUE(Base::AbilityDailyBoss.Find(id)) << id;
    for (int id : Tuning().ListIdAbilityTournament)
        EXPECT_TRUE(Base::AbilityTournament.Find(id) && Base::AbilityTitan.Find(id)) << id;
}

TEST_F(ModeTablesTest, PermanentPassesAndShopsLastForAYear) {
    // Skulls and medals of a player who wins every run.
    constexpr int daysPerYear = 365, skullsPerDay = 35, medalsPerDay = 90;
    EXPECT_GE(Base::DailyBossPass.size() * Tuning().DailyBoss_BossKilledPass, daysPerYear * skullsPerDay);
    int stock = 0;
    for (auto& item : Base::TitanShop) stock += item.Price * item.Limit;
    EXPECT_GE(stock, daysPerYear * medalsPerDay);
}

// `carriers` is the number of enemies that drop pumpkins in a run, and `boxes` is the number of dropped gift boxes.
// Both were measured on hard difficulty, with the autopilot and a hero who has reached zone 60.
TEST_F(ModeTablesTest, HardRunsDoNotCompleteAPassWithinDays) {
    constexpr int runsPerDay = 3, minDays = 6, carriers = 320, boxes = 520;
    const GameConfig& tuning = Tuning();
    int pumpkins = carriers * tuning.Halloween_PumpkinDropNumber * Base::HalloweenMode[Difficulty::Hard].DropMul;
    int gifts = boxes * tuning.Christmas_DropChristmasBox * Base::ChristmasMode[Difficulty::Hard].DropMul;
    EXPECT_GE(Base::HalloweenPass.size() * tuning.PumpkinHaloweenPass, minDays * runsPerDay * pumpkins);
    EXPECT_GE(Base::ChristmasPass.size() * tuning.Christmas_GiftBoxPass, minDays * runsPerDay * gifts);
}
