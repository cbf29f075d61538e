// Simulates players, and reports prices, rewards and enemies that do not fit to each other.
#include "app/check/BalanceReport.h"

#include <cstdio>

#include "app/balance/Balance.h"
#include "app/balance/ChestDraws.h"
#include "app/balance/DuelLadder.h"
#include "app/balance/WeeklyIncome.h"
#include "app/check/EventBudget.h"
#include "app/check/Refunds.h"
#include "save/Tuning.h"

bool PrintAndCheckBalance(const std::string& tableFolder) {
    constexpr AbTestVariant usualVariant = AbTestVariant::B;  // of most players; the A/B test gives A only to some
    LoadTuning(usualVariant);                                 // contains some prices and rewards
    FileErrors errors;
    const Schema schema(tableFolder, errors);
    ConsistencyCheck check(tableFolder, schema, usualVariant, errors);  // adds what it finds to `errors`
    PrintAndCheckZones(check);
    PrintAndCheckChestDraws(check);
    PrintAndCheckDuels(check);
    PrintAndCheckWeeklyIncome(check);
    CheckEquipmentRefunds(check);
    for (const FileError& error : errors) std::printf("%s\n", error.ToText().c_str());

    const bool areEventGoalsReachable = PrintAndCheckEventGoals();
    return errors.empty() && areEventGoalsReachable;
}
