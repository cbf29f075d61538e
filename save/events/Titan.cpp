// The player's progress in the titan event.
#include "save/events/Titan.h"

#include "framework/Events.h"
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
    Save::MarkRecordsChanged();
}

void TitanSave::SubstractMedal(int medalsToSpend) {
    Medal = std::max(Medal - medalsToSpend, 0);
    On::TitanChangeMedal.Post();
}

void TitanSave::CompleteMission(TitanMissionType missionType, int progressToAdd) {
    if (auto* mission = GetMission(int(missionType))) mission->Value += progressToAdd;
    Save::MarkRecordsChanged();
}

void TitanSave::OnDailyReset() { Energy = Base::TitanConfig().MaxEnergy; }

void TitanSave::BringUpToDate() {
    AddMissingEntries(Missions, Base::TitanMission);
    AddMissingEntries(Shops, Base::TitanShop);
    AddMissingEntries(Exchanges, Base::TitanExchange);
    TitanEnable = true;
}
