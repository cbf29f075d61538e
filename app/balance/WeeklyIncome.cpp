// Simulates the first weeks of a player who never pays, and checks that their income is neither too low nor too
// high.
#include "app/balance/WeeklyIncome.h"

#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/battle/Hero.h"
#include "framework/Constant.h"

namespace {
constexpr int SimulatedWeeks = 10;
constexpr int DaysPerWeek = 7;
// Maximum difficulty of a zone that the hero can win, as a multiple of the first zone's difficulty for a new hero.
constexpr double MaxDifficultyFactor = 1.2;
constexpr double LostRunRewardShare = 0.25;  // fraction of the rewards that a lost run earns

// Returns the maximum difficulty of a zone that the hero can win. The difficulty of a zone is the strength of its
// enemies relative to the hero.
double GetMaxDifficulty() {
    const TypicalHero newHero = TypicalHero::CreateForZone(0);
    return MaxDifficultyFactor * newHero.GetRelativeEnemyStrength(ZoneEnemyStats(Base::Zone[0]));
}

// Simulates the campaign until the given day. The hero repeats each zone until strong enough to win it, and then
// continues with the next zone. `wonZoneCount` is the number of zones won so far. Returns the new number.
int PlayUntil(double lastDay, TypicalHero& hero, int wonZoneCount) {
    const double maxDifficulty = GetMaxDifficulty();
    constexpr int lastZone = Constant::MaxZone - 1;
    while (hero.GetDaysPlayed() < lastDay) {
        const int nextZone = wonZoneCount;
        if (nextZone > lastZone) {
            hero.SimulateZoneRuns(lastZone, 1);
        } else if (hero.GetRelativeEnemyStrength(ZoneEnemyStats(Base::Zone[nextZone])) > maxDifficulty) {
            hero.SimulateZoneRuns(nextZone, 1, LostRunRewardShare);
        } else {
            hero.SimulateZoneUntilWon(nextZone);
            wonZoneCount++;
        }
    }
    return wonZoneCount;
}

// The income and expenses in a currency. The amounts change every week.
struct CurrencyReport {
    std::string Name;
    double PlayerResources::*AmountMember;  // stores how much of this currency a player has
    ErrorLocation CostColumn;  // the table column that determines how much of this currency all upgrades cost

    double WeeklyIncome = 0, TotalIncome = 0;
    double OwnedAmount = 0;
    double RemainingUpgradeCosts = 0;
    // The first week in which the player owned more of this currency than all remaining upgrades cost.
    std::optional<int> ExcessWeek;

    double GetAmount(const PlayerResources& resources) const { return resources.*AmountMember; }
};

void UpdateReport(CurrencyReport& report, int week, const TypicalHero& hero) {
    const double previousIncome = report.TotalIncome;
    const double spentAmount = report.GetAmount(hero.GetSpentResources());
    report.OwnedAmount = report.GetAmount(hero.GetUnspentResources());
    report.TotalIncome = report.OwnedAmount + spentAmount;
    report.WeeklyIncome = report.TotalIncome - previousIncome;
    report.RemainingUpgradeCosts = report.GetAmount(hero.GetRemainingUpgradeCosts());
    const bool hasExcess = report.OwnedAmount > report.RemainingUpgradeCosts;
    if (hasExcess && !report.ExcessWeek) report.ExcessWeek = week;
}

bool IsSoldForDiamonds(const HeroEntity& hero) {
    return hero.Cost && hero.Cost->Type == ReceiveType::Buy && hero.Cost->Price.Type == CurrencyType::Diamond;
}

// Prints and checks how many weeks the player has to save diamonds for each hero.
void CheckHeroPrices(ConsistencyCheck& check, double diamondsPerWeek) {
    for (const HeroEntity& hero : Base::Hero) {
        if (!IsSoldForDiamonds(hero)) continue;
        const double price = double(hero.Cost->Price.Value);
        const double weekCount = price / diamondsPerWeek;
        std::printf("Saving the %.0f diamonds for hero %d takes %.1f weeks.\n", price, hero.Id, weekCount);
        check.Expect(weekCount <= SimulatedWeeks, {.Table = "Hero", .Column = "Cost", .Row = {{"Id", hero.Id}}},
                     "is too expensive for players who never pay");
    }
}

void CheckExcess(ConsistencyCheck& check, const CurrencyReport& report) {
    if (!report.ExcessWeek) return;
    check.AddError(report.CostColumn, report.Name + " exceed the cost of all remaining upgrades in week " +
                                          std::to_string(*report.ExcessWeek));
}

void PrintHeader(const std::vector<CurrencyReport>& reports) {
    std::printf("\nA careful estimate for a player who keeps the first equipment:\n");
    std::printf("week  zones  power  gear");
    for (const CurrencyReport& report : reports) std::printf(" | %7s     left  upgrades", report.Name.c_str());
    std::printf("\n");
}

void PrintWeek(int week, int wonZoneCount, const TypicalHero& hero, const std::vector<CurrencyReport>& reports) {
    std::printf("%4d  %5d  %5.0f  %4d", week, wonZoneCount, hero.GetPower(), hero.GearLevel);
    for (const CurrencyReport& report : reports)
        std::printf(" | %7.0f  %7.0f  %8.0f", report.WeeklyIncome, report.OwnedAmount, report.RemainingUpgradeCosts);
    std::printf("\n");
}

// Simulates the weeks, and prints and reports the income of each week. Returns the hero after the last week.
TypicalHero SimulateWeeks(std::vector<CurrencyReport>& reports) {
    TypicalHero hero = TypicalHero::CreateWithStarterGear();
    int wonZoneCount = 0;
    PrintHeader(reports);
    for (int week = 1; week <= SimulatedWeeks; week++) {
        wonZoneCount = PlayUntil(DaysPerWeek * week, hero, wonZoneCount);
        for (CurrencyReport& report : reports) UpdateReport(report, week, hero);
        PrintWeek(week, wonZoneCount, hero, reports);
    }
    return hero;
}
}  // namespace

void CheckWeeklyIncome(ConsistencyCheck& check) {
    std::vector<CurrencyReport> reports = {
        {.Name = "coins",
         .AmountMember = &PlayerResources::Coins,
         .CostColumn = {.Table = "Rarity", .Column = "Upgrade"}},
        {.Name = "runes",
         .AmountMember = &PlayerResources::Runes,
         .CostColumn = {.Table = "Artifact", .Column = "MaxLevel"}},
    };
    const TypicalHero hero = SimulateWeeks(reports);
    const double earnedDiamonds = hero.GetSpentResources().Diamonds + hero.GetUnspentResources().Diamonds;
    CheckHeroPrices(check, earnedDiamonds / SimulatedWeeks);
    for (const CurrencyReport& report : reports) CheckExcess(check, report);
}
