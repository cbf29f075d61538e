#include "app/balance/WeeklyIncome.h"

#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/battle/Hero.h"
#include "framework/Constant.h"

namespace {
constexpr int SimulatedWeeks = 10;
constexpr double MaxDifficulty = 1.2;  // maximum difficulty of a zone that the hero can win, relative to the first zone
constexpr double LostRunRewardShare = 0.25;  // fraction of the rewards that a lost run earns

// Returns the highest difficulty of a zone that a hero can win.
double GetMaxDifficulty() {
    const TypicalHero newHero = TypicalHero::CreateForZone(0);
    return MaxDifficulty * newHero.GetZoneDifficulty(ZoneEnemyStats(Base::Zone[0]));
}

// Simulates the campaign until the given day. The hero repeats each zone until strong enough to win it, and then
// continues with the next zone.
void PlayUntil(double lastDay, TypicalHero& hero, int& wonZoneCount) {
    const double maxDifficulty = GetMaxDifficulty();
    constexpr int lastZone = Constant::MaxZone - 1;
    constexpr double runCount = 1;
    while (hero.GetDaysPlayed() < lastDay) {
        const int nextZone = wonZoneCount;
        if (nextZone > lastZone) {
            hero.SimulateZoneRuns(lastZone, runCount);
        } else if (hero.GetZoneDifficulty(ZoneEnemyStats(Base::Zone[nextZone])) > maxDifficulty) {
            hero.SimulateZoneRuns(nextZone, runCount, LostRunRewardShare);
        } else {
            hero.SimulateZoneUntilWon(nextZone);
            wonZoneCount++;
        }
    }
}

// The income and expenses in a currency. The amounts change every week.
struct CurrencyReport {
    std::string Name;
    double PlayerResources::*Amount;
    ErrorLocation CostColumn;  // the table column that determines how much of this currency all upgrades cost

    double WeeklyIncome = 0, TotalIncome = 0;
    double OwnedAmount = 0;
    double RemainingUpgradeCosts = 0;
    // The first week in which the player owned more of this currency than all remaining upgrades cost.
    std::optional<int> ExcessWeek;
};

void UpdateReport(CurrencyReport& currency, int week, const TypicalHero& hero) {
    auto getAmount = [&](const PlayerResources& resources) { return resources.*currency.Amount; };
    const double previousIncome = currency.TotalIncome;
    currency.OwnedAmount = getAmount(hero.GetUnspentResources());
    currency.TotalIncome = currency.OwnedAmount + getAmount(hero.GetSpentResources());
    currency.WeeklyIncome = currency.TotalIncome - previousIncome;
    currency.RemainingUpgradeCosts = getAmount(hero.GetRemainingUpgradeCosts());
    const bool hasExcess = currency.OwnedAmount > currency.RemainingUpgradeCosts;
    if (hasExcess && !currency.ExcessWeek) currency.ExcessWeek = week;
}

void PrintReport(const CurrencyReport& currency) {
    std::printf(" | %7.0f  %7.0f  %8.0f", currency.WeeklyIncome, currency.OwnedAmount, currency.RemainingUpgradeCosts);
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

void CheckExcess(ConsistencyCheck& check, const CurrencyReport& currency) {
    if (!currency.ExcessWeek) return;
    check.AddError(currency.CostColumn, currency.Name + " exceed the cost of all remaining upgrades in week " +
                                            std::to_string(*currency.ExcessWeek));
}

void PrintHeader() {
    std::printf("\nA careful estimate for a player who keeps the first equipment:\n");
    std::printf("week  zones  power  gear |   coins     left  upgrades |   runes     left  upgrades\n");
}
}  // namespace

void CheckWeeklyIncome(ConsistencyCheck& check) {
    PrintHeader();
    CurrencyReport currencies[] = {
        {.Name = "coins", .Amount = &PlayerResources::Coins, .CostColumn = {.Table = "Rarity", .Column = "Upgrade"}},
        {.Name = "runes", .Amount = &PlayerResources::Runes, .CostColumn = {.Table = "Artifact", .Column = "MaxLevel"}},
    };
    TypicalHero hero = TypicalHero::CreateWithStarterGear();
    int wonZoneCount = 0;
    for (int week = 1; week <= SimulatedWeeks; week++) {
        constexpr int daysPerWeek = 7;
        PlayUntil(daysPerWeek * week, hero, wonZoneCount);
        std::printf("%4d  %5d  %5.0f  %4d", week, wonZoneCount, hero.GetPower(), hero.GearLevel);
        for (CurrencyReport& currency : currencies) {
            UpdateReport(currency, week, hero);
            PrintReport(currency);
        }
        std::printf("\n");
    }
    const double earnedDiamonds = hero.GetSpentResources().Diamonds;  // the simulated hero never saves diamonds
    CheckHeroPrices(check, earnedDiamonds / SimulatedWeeks);
    for (const CurrencyReport& currency : currencies) CheckExcess(check, currency);
}
