// The game's own tables of modes and events.
#include <filesystem>

#include "content/Content.h"
#include "content/battle/Ability.h"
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
    Faults faults = LoadContent(copy);
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_EQ(faults[0].What, "has no rows");
}

TEST_F(ModeTables, BotsPickOnlyWhatTheirModesHave) {
    for (int id : Tuning().ListIdAbility) EXPECT_TRUE(Base::AbilityDailyBoss.Find(id)) << id;
    for (int id : Tuning().ListIdAbilityTournament)
        EXPECT_TRUE(Base::AbilityTournament.Find(id) && Base::AbilityTitan.Find(id)) << id;
}
