#include "save/events/Titan.h"

#include "save/player/User.h"

TitanSave Save::Titan;
TicketTitanCollectionSave Save::TicketTitan;

void TitanSave::SubtractEnergy() {
    Energy = std::max(Energy - 1, 0);
    On::ChangeStamina.Post();
}

void TitanSave::PlusEnergy() {
    Energy = std::min(Energy + 1, Constant::MaxHeart);
    On::ChangeStamina.Post();
    Save::MarkChanged();
}

void TitanSave::SubstractMedal(int cost) {
    Medal = std::max(Medal - cost, 0);
    On::TitanChangeMedal.Post();
}

void TitanSave::CompleteMission(TitanMissionType type, int value) {
    if (auto* mission = GetMission(int(type))) mission->Value += value;
    Save::MarkChanged();
}

void TitanSave::NextDay() { Energy = Base::TitanConfig().MaxEnergy; }

void TitanSave::Fix() {
    AddMissingEntries(Missions, Base::TitanMission);
    AddMissingEntries(Shops, Base::TitanShop);
    AddMissingEntries(Exchanges, Base::TitanExchange);
    TitanEnable = true;
}
