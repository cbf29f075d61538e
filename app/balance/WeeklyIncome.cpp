// Simulates the first weeks of a player who never pays. Prints the income of each week, and reports currencies that
// become useless and heroes that are too expensive.
#include "app/balance/WeeklyIncome.h"

#include <cstdio>

#include "app/balance/FreePlayer.h"
#include "content/battle/Hero.h"

namespace {
constexpr size_t WeekCount = 10;
constexpr int DaysPerWeek = 7;

// Returns the player's state at the end of each week.
std::vector<FreePlayer> SimulateWeeks() {
    std::vector<FreePlayer> weeks;
    FreePlayer player;
    for (size_t week = 1; week <= WeekCount; week++) {
        while (player.Hero.GetDaysPlayed() < double(week) * DaysPerWeek) player.PlayNextRun();
        weeks.push_back(player);
    }
    return weeks;
}

// A currency that upgrades cost.
struct Currency {
    std::string Name;
    double (*GetAmount)(const PlayerResources& resources);
    ErrorLocation CostColumn;  // the table column that determines how much of this currency all upgrades cost

    double GetOwned(const TypicalHero& hero) const { return GetAmount(hero.GetUnspentResources()); }
    double GetEarned(const TypicalHero& hero) const { return GetOwned(hero) + GetAmount(hero.GetSpentResources()); }
    double GetRemainingCosts(const TypicalHero& hero) const { return GetAmount(hero.GetRemainingUpgradeCosts()); }
};

void PrintCurrencyTitles(const Currency& currency) {
    std::printf(" | %7s  %7s  %8s", currency.Name.c_str(), "left", "upgrades");
}

// Prints what the player has earned in a week and owns at its end, and what all remaining upgrades cost.
void PrintCurrency(const Currency& currency, const TypicalHero& hero, const TypicalHero* heroOneWeekBefore) {
    const double earnedBefore = heroOneWeekBefore ? currency.GetEarned(*heroOneWeekBefore) : 0;
    std::printf(" | %7.0f  %7.0f  %8.0f", currency.GetEarned(hero) - earnedBefore, currency.GetOwned(hero),
                currency.GetRemainingCosts(hero));
}

void PrintWeeks(const std::vector<FreePlayer>& weeks, const std::vector<Currency>& currencies) {
    std::printf("\nA careful estimate for a player who keeps the first equipment:\n");
    std::printf("week  zones  power  gear");
    for (const Currency& currency : currencies) PrintCurrencyTitles(currency);
    std::printf("\n");
    const TypicalHero* previousHero = nullptr;
    for (size_t week = 0; week < weeks.size(); week++) {
        const TypicalHero& hero = weeks[week].Hero;
        std::printf("%4zu  %5d  %5.0f  %4d", week + 1, weeks[week].WonZoneCount, hero.GetPower(), hero.GearLevel);
        for (const Currency& currency : currencies) PrintCurrency(currency, hero, previousHero);
        std::printf("\n");
        previousHero = &hero;
    }
}

// Reports the first week in which the player owns more of the currency than all remaining upgrades cost.
void CheckExcess(ConsistencyCheck& check, const Currency& currency, const std::vector<FreePlayer>& weeks) {
    const auto excessWeek = std::ranges::find_if(weeks, [&](const FreePlayer& player) {
        return currency.GetOwned(player.Hero) > currency.GetRemainingCosts(player.Hero);
    });
    if (excessWeek == weeks.end()) return;
    const auto weekNumber = excessWeek - weeks.begin() + 1;
    check.AddError(currency.CostColumn,
                   currency.Name + " exceed the cost of all remaining upgrades in week " + std::to_string(weekNumber));
}

double GetEarnedDiamonds(const TypicalHero& hero) {
    return hero.GetUnspentResources().Diamonds + hero.GetSpentResources().Diamonds;
}

// Prints and checks how many weeks the player has to save diamonds for each hero.
void PrintAndCheckHeroPrices(ConsistencyCheck& check, double diamondsPerWeek) {
    for (const HeroEntity& hero : Base::Hero) {
        const bool isSoldForDiamonds =
            hero.Cost && hero.Cost->Type == ReceiveType::Buy && hero.Cost->Price.Type == CurrencyType::Diamond;
        if (!isSoldForDiamonds) continue;
        const double price = double(hero.Cost->Price.Value);
        const double savingWeeks = price / diamondsPerWeek;
        std::printf("Saving the %.0f diamonds for hero %d takes %.1f weeks.\n", price, hero.Id, savingWeeks);
        check.Expect(savingWeeks <= WeekCount, {.Table = "Hero", .Column = "Cost", .Row = {{"Id", hero.Id}}},
                     "is too expensive for players who never pay");
    }
}
}  // namespace

void PrintAndCheckWeeklyIncome(ConsistencyCheck& check) {
    const std::vector<Currency> upgradeCurrencies = {
        {.Name = "coins",
         .GetAmount = [](const PlayerResources& resources) { return resources.Coins; },
         .CostColumn = {.Table = "Rarity", .Column = "Upgrade"}},
        {.Name = "runes",
         .GetAmount = [](const PlayerResources& resources) { return resources.Runes; },
         .CostColumn = {.Table = "Artifact", .Column = "MaxLevel"}},
    };
    const std::vector<FreePlayer> weeks = SimulateWeeks();
    PrintWeeks(weeks, upgradeCurrencies);
    PrintAndCheckHeroPrices(check, GetEarnedDiamonds(weeks.back().Hero) / WeekCount);
    for (const Currency& currency : upgradeCurrencies) CheckExcess(check, currency, weeks);
}
