// Defines the Halloween event.
#include "save/events/Halloween.h"

#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/DefineEvent.h"

namespace {
void RecordPackagePurchase(int packageId) {
    Save::Halloween.BuyExchange(packageId);
    On::BuyHalloweenExchangeSuccess.Post(packageId);
}

void GrantReachedRewards() {
    Save::Halloween.CheckCanGet(Tuning().PumpkinHaloweenPass);
    GrantPassRewards(Save::Halloween, Base::HalloweenPass, Save::Halloween.CanGet, Save::Halloween.BoughtPremium);
}
}  // namespace

EventDefinition DefineHalloween() {
    using Mission = HalloweenMissionType;
    return {.Id = GameEvent::Halloween,
            .Announcement = {{.Start = {.Name = "Time_start_halloween_event", .Default = "2023-09-20 00:00"},
                              .End = {.Name = "Time_end_halloween_event", .Default = "2023-10-25 06:00"},
                              .GraceDays = 1}},
            .ActionCounters = CreateActionCounters(Save::Halloween, &HalloweenSave::StackMission,
                                                   {{PlayerAction::OpenChest, Mission::OpenChest},
                                                    {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                                    {PlayerAction::PlayBattle, Mission::PlayBattle},
                                                    {PlayerAction::PlayPvp, Mission::PlayPvp},
                                                    {PlayerAction::DefeatEnemy, Mission::DefeatEnemy}}),
            .Token = LootData(LootType::Pumpkin),
            .AddToken = [](int pumpkins) { Save::Halloween.AddPumpkin(pumpkins); },
            .GetTokenCount = [] { return Save::Halloween.NewPumpkin; },
            .Packages = {.Rows = &Base::HalloweenPackageTable,
                         .Source = "Halloween Exchange",
                         .RecordPurchase = RecordPackagePurchase},
            .PassNameTextKey = "EventMode/event_2",
            .UnlockPremium = [] { return Save::Halloween.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::Halloween.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(HalloweenSave, Halloween, .StorageKey = "Halloween", .CloudName = "Halloween")},
            .PersistentRecords = {RECORD(BonusTicketHalloweenCollectionSave, BonusTicketHalloween,
                                         .StorageKey = "BonusHalloweenTicket", .CloudName = "BonusHalloweenTicket")},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = [] { Save::Halloween.Reset(); },
            .SetEndTime = [](DateTime end) { Save::Halloween.EndTime = end; }};
}
