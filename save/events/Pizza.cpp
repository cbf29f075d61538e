#include "save/events/Pizza.h"

BattleFoodSave Save::BattleFood;
TicketPizzaCollectionSave Save::TicketPizza;

void BattleFoodSave::StackMission(PizzaMissionType type, int value) {
    AddMissionProgress(Missions, type, value);
    On::CompleteMissionPizza.Post();
    // Defeated enemies are not saved until the battle ends.
    if (type != PizzaMissionType::KillEnemy) Save::MarkChanged();
}

void BattleFoodSave::IncreasePizza(int value) {
    Pizza += value;
    NewPizzaAmount += value;
    On::OnChangePizza.Post();
}

void BattleFoodSave::SubtractPizza(int value) {
    NewPizzaAmount = std::max(NewPizzaAmount - value, 0);
    On::OnChangePizza.Post();
}

void BattleFoodSave::SubtractHeart() {
    Heart = std::max(Heart - 1, 0);
    StackMission(PizzaMissionType::StartBattle, 1);
    On::ChangeHeartPizza.Post();
}

void BattleFoodSave::PlusHeart() {
    Heart = std::min(Heart + 1, Constant::MaxHeart);
    On::ChangeHeartPizza.Post();
}

void BattleFoodSave::Reset() {
    Pizza = NewPizzaAmount = 0;
    CanGet = ReceivedFree = ReceivedPremium = -1;
    Level = 0;
    Progress = 0;
    Heart = Constant::MaxHeart;
    RestartMissions(Missions);
    ResetAll(Packages);
    ResetAll(Exchanges);
    Save::MarkChanged();
}

void BattleFoodSave::Fix() {
    AddMissingEntries(Missions, Base::PizzaMissonTable);
    CountFirstLogin(Missions);
    AddMissingEntries(Packages, Base::PizzaPackageTable);
    AddMissingEntries(Exchanges, Base::PizzaExchangeTable);
}
