// Defines the bingo event.
#include "save/events/Bingo.h"

#include "save/events/DefineEvent.h"
#include "save/player/User.h"

namespace {
void RecordPackagePurchase(int packageId) {
    Save::PackageBingoSave.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantReachedRewards() {
    GrantMissionRewards(Save::MissionBingoSave, Base::BingoMissionTable);
    Save::Bingo.GrantUnclaimedMilestoneRewards();
}
}  // namespace

EventDefinition DefineBingo() {
    return {.Id = GameEvent::Bingo,
            .Announcement = {{.Start = {.Name = "time_start_bingo_event", .Default = "2023-09-20 00:00"},
                              .End = {.Name = "time_end_bingo_event", .Default = "2023-10-25 06:00"}}},
            .ActionCounters = CreateCommonActionCounters(Save::MissionBingoSave, &MissionBingoSave::StackMission),
            .Token = LootData(CurrencyData{.Type = CurrencyType::BingoTicket}),
            .AddToken = [](int tickets) { Save::User.Currency[CurrencyType::BingoTicket] += tickets; },
            .GetTokenCount = [] { return int(Save::User.Currency[CurrencyType::BingoTicket]); },
            .Packages = {.Rows = &Base::BingoPackageTable,
                         .Source = "Bingo Package",
                         .RecordPurchase = RecordPackagePurchase},
            .PeriodRecords = {RECORD(BingoSave, Bingo, .StorageKey = "Bingo", .CloudName = "Bingo"),
                              RECORD(MissionBingoSave, MissionBingoSave, .StorageKey = "BingoMission",
                                     .CloudName = "BingoMission"),
                              RECORD(PackageBingoSave, PackageBingoSave, .StorageKey = "PackageBingo",
                                     .CloudName = "PackageBingo")},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = [] { Save::Bingo.Reset(); }};
}
