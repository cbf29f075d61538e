#include "app/balance/WeeklyIncome.h"

#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneCrowd.h"
#include "content/battle/Hero.h"
#include "framework/Constant.h"

namespace {
constexpr int Weeks = 10;
// A careful estimate: players who played every day, with better equipment than this model, won all zones by week 6.
constexpr double MostStrain = 1.2;  // limit relative to the first zone; the hero loses in harder zones
constexpr double OfLostRun = 0.25;  // share of the rewards that a lost run still earns

// Plays until the given day. Repeats each zone until the hero is strong enough to win it, and then continues with the
// next one.
void PlayUntil(double day, TypicalHero& hero, int& zonesWon) {
    double most = MostStrain * TypicalHero::CreateForZone(0).GetDifficulty(ZoneCrowd(Base::Zone[0]));
    while (hero.GetDays() < day && zonesWon < Constant::MaxZone) {
        ZoneCrowd crowd(Base::Zone[zonesWon]);
        while (hero.GetDays() < day && hero.GetDifficulty(crowd) > most) hero.PlayZone(zonesWon, 1, OfLostRun);
        if (hero.GetDays() < day) hero.WinZone(zonesWon++);
    }
    while (hero.GetDays() < day) hero.PlayZone(Constant::MaxZone - 1, 1);
}

struct Money {
    std::string Name;
    double Purse::*Amount;
    ErrorLocation Prices;  // the table column that limits the spending
    double Earned = 0;     // in total
    // The first week in which the player owns more than all remaining upgrades cost; 0 = none.
    int UselessIn = 0;
};

void PrintWeek(Money& money, int week, const TypicalHero& hero) {
    double left = hero.GetRemaining().*money.Amount, forSale = hero.GetRemainingUpgradeCosts().*money.Amount;
    double before = std::exchange(money.Earned, left + hero.GetSpent().*money.Amount);
    std::printf(" | %7.0f  %7.0f  %8.0f", money.Earned - before, left, forSale);
    if (left > forSale && !money.UselessIn) money.UselessIn = week;
}

// Prints how long the player would have to save diamonds for each hero, instead of buying royal chests.
void PrintSavings(ConsistencyCheck& fit, double diamondsAWeek) {
    for (auto& hero : Base::Hero) {
        if (!hero.Cost || hero.Cost->Type != ReceiveType::Buy || hero.Cost->Price.Type != CurrencyType::Diamond)
            continue;
        double price = double(hero.Cost->Price.Value), weeks = price / diamondsAWeek;
        std::printf("He could save up the %.0f diamonds for hero %d in %.1f weeks.\n", price, hero.Id, weeks);
        fit.Expect(weeks <= Weeks, {"Hero", "Cost", {{"Id", hero.Id}}}, "is too dear for who never pays");
    }
}
}  // namespace

void PrintWeeklyIncome(ConsistencyCheck& check) {
    std::printf("\nA cautious player, who keeps his first gear:\n");
    std::printf("week  zones  power  gear |   coins     left  for sale |   runes     left  for sale\n");
    Money all[] = {{"coins", &Purse::Coins, {"Rarity", "Upgrade"}}, {"runes", &Purse::Runes, {"Artifact", "MaxLevel"}}};
    TypicalHero hero = TypicalHero::CreateWithFirstGear();
    int zonesWon = 0;
    for (int week = 1; week <= Weeks; week++) {
        PlayUntil(7 * week, hero, zonesWon);
        std::printf("%4d  %5d  %5.0f  %4d", week, zonesWon, hero.GetPower(), hero.GearLevel);
        for (Money& money : all) PrintWeek(money, week, hero);
        std::printf("\n");
    }
    PrintSavings(check, hero.GetSpent().Diamonds / Weeks);
    for (Money& money : all)
        check.Expect(!money.UselessIn, money.Prices,
                     money.Name + " have nothing left to pay for in week " + std::to_string(money.UselessIn));
}
