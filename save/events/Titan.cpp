#include "save/events/Titan.h"

#include "framework/Events.h"
#include "save/events/DefineEvent.h"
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

void TitanSave::NextDay() { Energy = Base::TitanConfig().MaxEnergy; }

void TitanSave::Fix() {
    AddMissingEntries(Missions, Base::TitanMission);
    AddMissingEntries(Shops, Base::TitanShop);
    AddMissingEntries(Exchanges, Base::TitanExchange);
    TitanEnable = true;
}

namespace {
void RecordPackagePurchase(int packageId) {
    Save::Titan.BuyExchange(packageId);
    On::TitanBuyExchangeSuccess.Post(packageId);
    On::TitanChangeMedal.Post();
}
}  // namespace

EventDefinition DefineTitan() {
    using Mission = TitanMissionType;
    return {
        .Id = GameEvent::Titan,
        .ActionCounters = CreateActionCounters(Save::Titan, &TitanSave::CompleteMission,
                                               {{PlayerAction::PlayTitan, Mission::PlayTitan},
                                                {PlayerAction::KillTitan, Mission::KillTitanByPlayer},
                                                {PlayerAction::KillHeroAsTitan, Mission::KillPlayerByTitan},
                                                {PlayerAction::BecomeTitan, Mission::BecomeTitan},
                                                {PlayerAction::WinTitanBattle, Mission::TopOne}}),
        .Token = LootData(LootType::MedalTitan),
        .AddToken = [](int medals) { Save::Titan.AddMedals(medals); },
        .GetTokenCount = [] { return Save::Titan.Medal; },
        .Packages = {.Rows = &Base::TitanExchange, .Source = "Titan Exchange", .RecordPurchase = RecordPackagePurchase},
        .PeriodRecords = {RECORD(TitanSave, Titan, .StorageKey = "Titan", .CloudName = "Titan")},
        .PersistentRecords = {RECORD(TicketTitanCollectionSave, TicketTitan, .StorageKey = "BonusTitanTicket",
                                     .CloudName = "TitanTicketBonus")}};
}
