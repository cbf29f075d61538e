// Defines the pizza event, which is called "battle food" in stored data.
#include "save/events/Pizza.h"

#include "framework/Events.h"
#include "save/events/DefineEvent.h"
#include "save/player/Vip.h"

// The bingo and wheel events also call this function, so that the same screens react to their packages.
void PostPackageBought(int packageId) {
    On::BuyPackageSuccess.Post(packageId);
    On::OnChangePizza.Post();
}

namespace {
void RecordPackagePurchase(int packageId) {
    Save::BattleFood.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantReachedRewards() {
    BattleFoodSave& battleFood = Save::BattleFood;
    if (EventPeriods::IsEventOpenToPlayer(GameEvent::BattleFood))
        GrantMissionRewards(battleFood, Base::PizzaMissonTable);
    battleFood.CheckCanGet();
    // Members who play without ads receive the premium rewards. Other players have to watch an ad for each premium
    // reward.
    const bool hasPremium = WasAdFreeMemberAt(battleFood.EndTime);
    GrantPassRewards(battleFood, Base::MissionBattleFood, battleFood.CanGet, hasPremium);
}
}  // namespace

EventDefinition DefineBattleFood() {
    return {
        .Id = GameEvent::BattleFood,
        .Announcement = {{.Start = {.Name = "Time_start_pizza_mode", .Default = "2023-09-15 00:00"},
                          .End = {.Name = "Time_end_pizza_mode", .Default = "2023-10-25 06:00"},
                          .GraceDays = 1}},
        .ActionCounters = CreateCommonActionCounters(Save::BattleFood, &BattleFoodSave::StackMission),
        .Token = LootData(LootType::Pizza),
        .AddToken = [](int pizzas) { Save::BattleFood.IncreasePizza(pizzas); },
        .GetTokenCount = [] { return Save::BattleFood.NewPizzaAmount; },
        .Packages = {.Rows = &Base::PizzaPackageTable,
                     .Source = "Pizza Package",
                     .RecordPurchase = RecordPackagePurchase},
        .PeriodRecords = {RECORD(BattleFoodSave, BattleFood, .StorageKey = "BattleFood", .CloudName = "BattleFood")},
        .PersistentRecords = {RECORD(TicketPizzaCollectionSave, TicketPizza, .StorageKey = "BonusPizzaTicket",
                                     .CloudName = "PizzaTicketBonus")},
        .GrantReachedRewards = GrantReachedRewards,
        .ResetPeriodData = [] { Save::BattleFood.Reset(); },
        .SetEndTime = [](DateTime end) { Save::BattleFood.EndTime = end; }};
}
