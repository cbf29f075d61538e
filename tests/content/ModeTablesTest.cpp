// The game's own tables of modes and events, and what the check says of slips in them.
#include <algorithm>
#include <filesystem>

#include "content/Content.h"
#include "content/battle/Ability.h"
#include "content/check/Check.h"
#include "engine/base/Files.h"
#include "save/Tuning.h"
#include "tests/support/Profile.h"

namespace {
struct Slip {
    std::string Table, Right, Wrong;
    std::string Fault;  // a piece of what must be said
};

class ModeTables : public Profile {
protected:
    void TearDown() override { LoadContent("assets/tables"); }  // for whoever comes next

    void CopyTables() const {
        std::filesystem::remove_all(copy);
        std::filesystem::copy("assets/tables", copy);
    }
    void ExpectFound(const std::vector<Slip>& slips) const {
        CopyTables();
        for (auto& slip : slips) {
            std::string text = ReadFile(FileOf(slip.Table)).value();
            WriteFile(FileOf(slip.Table), text.replace(text.find(slip.Right), slip.Right.size(), slip.Wrong));
        }
        ContentCheck check(copy);
        for (auto& slip : slips) {
            auto isIt = [&](const Fault& fault) {
                return fault.File == FileOf(slip.Table) && fault.What.find(slip.Fault) != std::string::npos;
            };
            EXPECT_TRUE(std::ranges::any_of(check.Found, isIt)) << slip.Table << ": " << slip.Fault;
        }
    }
    std::string FileOf(const std::string& table) const { return copy + "/" + table + ".tsv"; }

    const std::string copy = testing::TempDir() + "mode-tables";
};
}  // namespace

TEST_F(ModeTables, SlipsInOneColumnAreFound) {
    ExpectFound({{"BingoMission", "1 | 3", "3 | 3", "must rise"},
                 {"TitanShop", "\t1200", "\t-1200", "must lie within 0.."},
                 {"MilestoneRewardEntity", "\t25\t", "\t26\t", "must lie within 0..25"}});
}

TEST_F(ModeTables, RowsThatDoNotFitTogetherAreFound) {
    ExpectFound({{"TitanMission", "\tTopOne", "\tBecomeTitan", "is counted under the Id 3"},
                 {"TitanAbility", "\t1003\t", "\t1099\t", "needs the hero's ability 1003"},
                 {"TournamentRank", "\t8\t3\t", "\t8\t0\t", "needs rank 8"},
                 {"TopPvP", "Currency;Medal;15", "Hero;1", "needs medals in its last row"},
                 {"TopPvP", "Currency;Medal;30", "Hero;2", "currencies only, not Hero;2"},
                 {"PizzaDropConfig", " | 20", "", "an entry for each level"}});
}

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
