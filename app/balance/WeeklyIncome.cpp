#include "app/balance/WeeklyIncome.h"

#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/battle/Hero.h"
#include "framework/Constant.h"

namespace {
constexpr int Weeks = 10;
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

struct CurrencyReport {
    std::string Name;
    double PlayerResources::*Amount;
    ErrorLocation Prices;  // location of the table column with the prices in this currency
    double Earned = 0;     // total income so far
    // The first week in which the player owns more of this currency than all remaining upgrades cost; 0 = none.
    int ExcessWeek = 0;
};

// Prints the income of the last week, the amount that the player owns, and the cost of all remaining upgrades.
void PrintCurrency(CurrencyReport& currency, int week, const TypicalHero& hero) {
    const double ownedAmount = hero.GetUnspentResources().*currency.Amount;
    const double spentAmount = hero.GetSpentResources().*currency.Amount;
    const double upgradeCosts = hero.GetRemainingUpgradeCosts().*currency.Amount;
    const double earnedAmount = ownedAmount + spentAmount;
    const double weeklyIncome = earnedAmount - currency.Earned;
    std::printf(" | %7.0f  %7.0f  %8.0f", weeklyIncome, ownedAmount, upgradeCosts);
    currency.Earned = earnedAmount;
    const bool isFirstExcess = ownedAmount > upgradeCosts && currency.ExcessWeek == 0;
    if (isFirstExcess) currency.ExcessWeek = week;
}

bool IsSoldForDiamonds(const HeroEntity& hero) {
    return hero.Cost && hero.Cost->Type == ReceiveType::Buy && hero.Cost->Price.Type == CurrencyType::Diamond;
}

// Prints how many weeks the player has to save diamonds for each hero.
void PrintSavingTimes(ConsistencyCheck& check, double diamondsPerWeek) {
    for (const HeroEntity& hero : Base::Hero) {
        if (!IsSoldForDiamonds(hero)) continue;
        const double price = double(hero.Cost->Price.Value);
        const double weekCount = price / diamondsPerWeek;
        std::printf("Saving the %.0f diamonds for hero %d takes %.1f weeks.\n", price, hero.Id, weekCount);
        check.Expect(weekCount <= Weeks, {.Table = "Hero", .Column = "Cost", .Row = {{"Id", hero.Id}}},
                     "is too expensive for players who never pay");
    }
}

void CheckExcess(ConsistencyCheck& check, const CurrencyReport& currency) {
    const bool hasExcess = currency.ExcessWeek != 0;
    check.Expect(
        !hasExcess, currency.Prices,
        currency.Name + " exceed the cost of all remaining upgrades in week " + std::to_string(currency.ExcessWeek));
}
}  // namespace

void PrintWeeklyIncomeReport(ConsistencyCheck& check) {
    std::printf("\nA careful estimate for a player who keeps the first equipment:\n");
    std::printf("week  zones  power  gear |   coins     left  upgrades |   runes     left  upgrades\n");
    CurrencyReport currencies[] = {
        {.Name = "coins", .Amount = &PlayerResources::Coins, .Prices = {.Table = "Rarity", .Column = "Upgrade"}},
        {.Name = "runes", .Amount = &PlayerResources::Runes, .Prices = {.Table = "Artifact", .Column = "MaxLevel"}}};
    TypicalHero hero = TypicalHero::CreateWithStarterGear();
    int wonZoneCount = 0;
    for (int week = 1; week <= Weeks; week++) {
        constexpr int daysPerWeek = 7;
        PlayUntil(daysPerWeek * week, hero, wonZoneCount);
        std::printf("%4d  %5d  %5.0f  %4d", week, wonZoneCount, hero.GetPower(), hero.GearLevel);
        for (CurrencyReport& currency : currencies) PrintCurrency(currency, week, hero);
        std::printf("\n");
    }
    PrintSavingTimes(check, hero.GetSpentResources().Diamonds / Weeks);
    for (const CurrencyReport& currency : currencies) CheckExcess(check, currency);
}
