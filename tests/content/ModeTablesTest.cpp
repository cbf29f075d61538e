// The game's own tables of modes and events.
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
class ModeTables : public Profile {
protected:
    void TearDown() override { LoadContent("assets/tables"); }  // for whoever comes next

    void CopyTables() const {
        std::filesystem::remove_all(copy);
        std::filesystem::copy("assets/tables", copy);
    }
    std::string FileOf(const std::string& table) const { return copy + "/" + table + ".tsv"; }

    const std::string copy = testing::TempDir() + "mode-tables";
};
}  // namespace

TEST_F(ModeTables, TheGameDoesNotStartWithoutTheTitansRules) {
    CopyTables();
    std::string text = ReadFile(FileOf("TitanConfig")).value();
    WriteFile(FileOf("TitanConfig"), text.substr(0, text.find('\n')));
    FileErrors faults = LoadContent(copy);
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_EQ(faults[0].Message, "has no rows");
}

TEST_F(ModeTables, BotsPickOnlyWhatTheirModesHave) {
    for (int id : Tuning().ListIdAbility) EXPECT_TRUE(Base::AbilityDailyBoss.Find(id)) << id;
    for (int id : Tuning().ListIdAbilityTournament)
        EXPECT_TRUE(Base::AbilityTournament.Find(id) && Base::AbilityTitan.Find(id)) << id;
}

TEST_F(ModeTables, WhatNeverBeginsAnewLastsForAYear) {
    constexpr int year = 365, skullsADay = 35, medalsADay = 90;  // of somebody who wins each run
    EXPECT_GE(Base::DailyBossPass.size() * Tuning().DailyBoss_BossKilledPass, year * skullsADay);
    int stock = 0;
    for (auto& ware : Base::TitanShop) stock += ware.Price * ware.Limit;
    EXPECT_GE(stock, year * medalsADay);
}

// What a hero of zone 60 gathers in a hard run, as played by the autopilot.
TEST_F(ModeTables, HardRunsFillNoPassWithinDays) {
    constexpr int runsADay = 3, leastDays = 6, carriers = 320, boxes = 520;
    const GameConfig& t = Tuning();
    int pumpkins = carriers * t.Halloween_PumpkinDropNumber * Base::HalloweenMode[Difficulty::Hard].DropMul;
    int gifts = boxes * t.Christmas_DropChristmasBox * Base::ChristmasMode[Difficulty::Hard].DropMul;
    EXPECT_GE(Base::HalloweenPass.size() * t.PumpkinHaloweenPass, leastDays * runsADay * pumpkins);
    EXPECT_GE(Base::ChristmasPass.size() * t.Christmas_GiftBoxPass, leastDays * runsADay * gifts);
}
