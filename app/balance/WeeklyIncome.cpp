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

// Simulates the campaign until the given day. The hero repeats each zone until strong enough to win it, and then
// continues with the next zone.
void PlayUntil(double day, TypicalHero& hero, int& zonesWon) {
    double maxDifficulty =
        MaxDifficulty * TypicalHero::CreateForZone(0).GetZoneDifficulty(ZoneEnemyStats(Base::Zone[0]));
    while (hero.GetDaysPlayed() < day && zonesWon < Constant::MaxZone) {
        ZoneEnemyStats crowd(Base::Zone[zonesWon]);
        while (hero.GetDaysPlayed() < day && hero.GetZoneDifficulty(crowd) > maxDifficulty)
            hero.SimulateZoneRuns(zonesWon, 1, LostRunRewardShare);
        if (hero.GetDaysPlayed() >= day) return;
        hero.SimulateZoneUntilWon(zonesWon);
        zonesWon++;
    }
    while (hero.GetDaysPlayed() < day) hero.SimulateZoneRuns(Constant::MaxZone - 1, 1);
}

struct CurrencyReport {
    std::string Name;
    double PlayerResources::*Amount;
    ErrorLocation Prices;  // location of the table column with the prices in this currency
    double Earned = 0;     // total income so far
    // The first week in which the player owns more of this currency than all remaining upgrades cost; 0 = none.
    int ExcessWeek = 0;
};

void PrintCurrency(CurrencyReport& currency, int week, const TypicalHero& hero) {
    double remaining = hero.GetUnspentResources().*currency.Amount;
    double upgradeCosts = hero.GetRemainingUpgradeCosts().*currency.Amount;
    double earnedBefore = currency.Earned;
    currency.Earned = remaining + hero.GetSpentResources().*currency.Amount;
    std::printf(" | %7.0f  %7.0f  %8.0f", currency.Earned - earnedBefore, remaining, upgradeCosts);
    if (remaining > upgradeCosts && !currency.ExcessWeek) currency.ExcessWeek = week;
}

// Prints how many weeks the player has to save diamonds for each hero.
void PrintSavingTimes(ConsistencyCheck& check, double diamondsPerWeek) {
    for (auto& hero : Base::Hero) {
        if (!hero.Cost || hero.Cost->Type != ReceiveType::Buy || hero.Cost->Price.Type != CurrencyType::Diamond)
            continue;
        double price = double(hero.Cost->Price.Value), weeks = price / diamondsPerWeek;
        std::printf("Saving the %.0f diamonds for hero %d takes %.1f weeks.\n", price, hero.Id, weeks);
        check.Expect(weeks <= Weeks, {"Hero", "Cost", {{"Id", hero.Id}}}, "is too expensive for players who never pay");
    }
}
}  // namespace

void PrintWeeklyIncomeReport(ConsistencyCheck& check) {
    std::printf("\nA careful estimate for a player who keeps the first equipment:\n");
    std::printf("week  zones  power  gear |   coins     left  upgrades |   runes     left  upgrades\n");
    CurrencyReport currencies[] = {{"coins", &PlayerResources::Coins, {"Rarity", "Upgrade"}},
                                   {"runes", &PlayerResources::Runes, {"Artifact", "MaxLevel"}}};
    TypicalHero hero = TypicalHero::CreateWithStarterGear();
    int zonesWon = 0;
    for (int week = 1; week <= Weeks; week++) {
        PlayUntil(7 * week, hero, zonesWon);
        std::printf("%4d  %5d  %5.0f  %4d", week, zonesWon, hero.GetPower(), hero.GearLevel);
        for (CurrencyReport& currency : currencies) PrintCurrency(currency, week, hero);
        std::printf("\n");
    }
    PrintSavingTimes(check, hero.GetSpentResources().Diamonds / Weeks);
    for (CurrencyReport& currency : currencies)
        check.Expect(!currency.ExcessWeek, currency.Prices,
                     currency.Name + " exceed the cost of all remaining upgrades in week " +
                         std::to_string(currency.ExcessWeek));
}
