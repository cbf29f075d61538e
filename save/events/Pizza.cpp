// The player's progress in the pizza event, which is called "battle food" in stored data.
#include "save/events/Pizza.h"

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

void BattleFoodSave::Reset() {
    Pizza = 0;
    NewPizzaAmount = 0;
    CanGet = ReceivedFree = ReceivedPremium = -1;
    Level = 0;
    Progress = 0;
    Heart = Constant::MaxHeart;
    RestartMissions(Missions);
    ResetEntries(Packages);
    ResetEntries(Exchanges);
    Save::MarkRecordsChanged();
}

void BattleFoodSave::BringUpToDate() {
    AddMissingEntries(Missions, Base::PizzaMissonTable);
    AddFirstLoginProgress(Missions);
    AddMissingEntries(Packages, Base::PizzaPackageTable);
    AddMissingEntries(Exchanges, Base::PizzaExchangeTable);
}
