// Defines the titan event, which is always open.
#include "save/events/Titan.h"

#include "framework/Events.h"
#include "save/events/DefineEvent.h"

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
