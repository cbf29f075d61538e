#include "content/check/Fit.h"
#include "content/quests/Rookie.h"
#include "content/store/BlackMarket.h"
#include "content/store/Daily.h"
#include "content/store/LuckyWheel.h"
#include "content/store/PiggyBank.h"

void FitStore(Fit& fit) {
    fit.Need(Base::Daily.size() % 7 == 0, "Daily", "needs whole weeks");

    int offered = 0, forAds = 0;
    for (auto& item : Base::NewBlackMarket) {
        if (item.ItemChange <= 0) continue;
        offered++;
        forAds += item.ISADS;
    }
    fit.Need(offered >= 3 && forAds > 0, "NewBlackMarket", "needs three rows with a weight, one of them for an ad");

    float weight = 0;
    for (auto& prize : Base::LuckyWheel) weight += prize.Amount > 0 ? prize.Rarity : 0;
    fit.Need(weight > 0, "LuckyWheel", "needs a prize with places and a weight");

    for (auto& bank : Base::PiggyBank)
        fit.Need(bank.Duration > 0 && bank.Diamond_Min <= bank.Diamond_Max, "PiggyBank",
                 "needs a Duration, and a Diamond_Max above Diamond_Min");
    for (auto& mission : Base::RookieMission)
        fit.Need(mission.Target.size() >= 9 && mission.Point.size() == mission.Target.size() &&
                     mission.Reward.size() == mission.Target.size(),
                 "RookieMission", NameOf(mission.Type) + " needs three lists of equal length, for nine days or more");
}
