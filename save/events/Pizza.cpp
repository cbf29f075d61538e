// The player's progress in the pizza event, followed by the definition of this event. In stored data, it is called
// "battle food".
#include "save/events/Pizza.h"

#include "framework/Events.h"
#include "save/events/DefineEvent.h"
#include "save/player/Vip.h"

BattleFoodSave Save::BattleFood;
TicketPizzaCollectionSave Save::TicketPizza;

void BattleFoodSave::StackMission(PizzaMissionType missionType, int progressToAdd) {
    AddMissionProgress(Missions, missionType, progressToAdd);
    On::CompleteMissionPizza.Post();
    // Defeated enemies are not saved until the battle ends.
    if (missionType != PizzaMissionType::KillEnemy) Save::MarkRecordsChanged();
}

void BattleFoodSave::IncreasePizza(int pizzasToAdd) {
    Pizza += pizzasToAdd;
    NewPizzaAmount += pizzasToAdd;
    On::OnChangePizza.Post();
}

void BattleFoodSave::SubtractPizza(int count) {
    NewPizzaAmount = std::max(NewPizzaAmount - count, 0);
    On::OnChangePizza.Post();
}

void BattleFoodSave::SubtractHeart() {
    Heart = std::max(Heart - 1, 0);
    StackMission(PizzaMissionType::StartBattle);
    On::ChangeHeartPizza.Post();
}

void BattleFoodSave::PlusHeart() {
    Heart = std::min(Heart + 1, Constant::MaxHeart);
    On::ChangeHeartPizza.Post();
}

void BattleFoodSave::ResetPass() {
    constexpr int noStep = -1;
    Pizza = 0;
    CanGet = noStep;
    ReceivedFree = noStep;
    ReceivedPremium = noStep;
    Level = 0;
    Progress = 0;
}

void BattleFoodSave::Reset() {
    ResetPass();
    NewPizzaAmount = 0;
    Heart = Constant::MaxHeart;
    RestartMissions(Missions);
    ResetEntries(Packages);
    ResetEntries(Exchanges);
    Save::MarkRecordsChanged();
}

void BattleFoodSave::Fix() {
    AddMissingEntries(Missions, Base::PizzaMissonTable);
    AddFirstLoginProgress(Missions);
    AddMissingEntries(Packages, Base::PizzaPackageTable);
    AddMissingEntries(Exchanges, Base::PizzaExchangeTable);
}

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
