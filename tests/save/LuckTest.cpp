#include "save/events/Bingo.h"
#include "save/events/BingoDraw.h"
#include "save/events/Wheel.h"
#include "save/player/User.h"
#include "save/quests/Rookie.h"
#include "tests/support/Profile.h"

namespace {
class Luck : public Profile {};
WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;

// Places on the wheel in the current table.
constexpr int Grand = 0, Coins = 1, Diamonds = 3;
}  // namespace

TEST_F(Luck, MiddleCellCompletesFourBingoLinesInOrder) {
    constexpr int middle = 12;
    BingoSave& card = Save::Bingo;
    card.ResetValue();
    for (int cell = 0; cell < BingoSave::MaxNumberValue; cell++)
        if (cell != middle) card.GetBingoItem(card.BingoItems[cell].Id);
    card.rowClaimed = card.columnClaimed = {0, 1, 3, 4};

    BingoDraw draw = DrawBingoNumber();
    EXPECT_EQ(draw.CellIndex, middle);
    EXPECT_EQ(draw.CompletedLineCount, 4);
    std::vector<std::string> expected = {"Currency;GoldenKey;1", "Currency;GoldenKey;1", "Currency;Rune;15",
                                         "Currency;SuperKey;2", "Currency;Diamond;120"};
    ASSERT_GT(draw.Rewards.size(), expected.size()) << "the number's own reward must come last";
    for (size_t i = 0; i < expected.size(); i++) EXPECT_EQ(ToText(draw.Rewards[i]), expected[i]);
}

TEST_F(Luck, WheelWeightsGrowWithMissesAndResetAfterAWin) {
    const WheelOfFortuneEntity& row = Base::WheelOfFortuneTable[Diamonds];
    for (int spin = 1; spin < row.BonusAfter; spin++) wheel.ApplySpinResult(Coins);
    wheel.ApplySpinResult(Grand);
    EXPECT_EQ(wheel.Dictionary[Diamonds].Change, row.Change)
        << "winning another prize with a growing weight must not count as a miss";
    wheel.ApplySpinResult(Coins);
    EXPECT_EQ(wheel.Dictionary[Diamonds].Change, row.Change + row.BonusChange);
    EXPECT_EQ(wheel.Dictionary[Diamonds].TimeNoSpinned, 0);
    wheel.ApplySpinResult(Diamonds);
    EXPECT_EQ(wheel.Dictionary[Diamonds].Change, row.Change);
}

TEST_F(Luck, WheelKeepsItsLimitsAndGuaranteesTheGrandPrize) {
    for (int season = 0; season < 20; season++) {
        wheel.ResetEvent();
        std::map<int, int> wins;
        for (int spin = 1; spin <= 200; spin++) {
            int place = wheel.GetIndexReward().value();
            wheel.ApplySpinResult(place);
            wins[place]++;
            if (spin == 91) EXPECT_EQ(wins[Grand], 1);
        }
        for (auto& row : Base::WheelOfFortuneTable)
            if (row.Limit > 0) EXPECT_LE(wins[row.Id], row.Limit);
    }
}

TEST_F(Luck, WheelWithoutAvailablePrizesReturnsNothing) {
    for (auto& [id, place] : wheel.Dictionary) place.Change = 0;
    EXPECT_EQ(wheel.GetIndexReward(), Grand) << "the grand prize has one more than its weight";
    wheel.Dictionary[Grand].Limit = 0;
    EXPECT_EQ(wheel.GetIndexReward(), std::nullopt);
}

TEST_F(Luck, RookieUpgradeMissionCountsPiecesAtItsLevel) {
    constexpr int day = 2;  // the mission of this day requires two pieces at level 5, which the game shows as level 6
    Save::Rookie.Open();
    Save::Rookie.Day = day;
    Save::Rookie.Tracking(RookieMissionType::UpgradeEquipment, 5);
    EXPECT_FALSE(Save::Rookie.HasClaimableMission(day));
    Save::Rookie.Tracking(RookieMissionType::UpgradeEquipment, 5);
    EXPECT_TRUE(Save::Rookie.HasClaimableMission(day));
    EXPECT_EQ(Save::Rookie.GetMissionsOfDay(day).back().RequiredLevel, 6);
    Save::Rookie.Day = day - 1;
    EXPECT_FALSE(Save::Rookie.HasClaimableMission(day)) << "the day of the mission has not come";
}
