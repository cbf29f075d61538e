// Defines the event with the wheel of fortune.
#include "save/events/Wheel.h"

#include "save/events/DefineEvent.h"

namespace {
void RecordPackagePurchase(int packageId) {
    Save::WheelOfFortunePackageSave.BuyPackage(packageId);
    PostPackageBought(packageId);
    On::OnChangeCoinFortune.Post();
}
}  // namespace

EventDefinition DefineWheel() {
    return {
        .Id = GameEvent::Wheel,
        .Announcement = {{.Start = {.Name = "time_start_wheel_event", .Default = "2023-09-20 00:00"},
                          .End = {.Name = "time_end_wheel_event", .Default = "2023-10-25 06:00"}}},
        .ActionCounters =
            CreateCommonActionCounters(Save::WheelOfFortuneMissionSave, &WheelOfFortuneMissionSave::StackMission),
        .Token = LootData(WheelOfFortuneCoin),
        .AddToken = [](int coins) { Save::WheelOfFortuneSave.PlusCoinWheel(coins); },
        .GetTokenCount = [] { return Save::WheelOfFortuneSave.CoinWheelOfFortune; },
        .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                     .Source = "Wheel Package",
                     .RecordPurchase = RecordPackagePurchase},
        .PeriodRecords = {RECORD(WheelOfFortuneSave, WheelOfFortuneSave, .StorageKey = "WheelOfFortuneEvent",
                                 .CloudName = "WheelOfFortune"),
                          RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave,
                                 .StorageKey = "WheelOfFortuneMission", .CloudName = "WheelOfFortuneMission"),
                          RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, .StorageKey = "PackageWheel",
                                 .CloudName = "WheelOfFortunePackage")},
        .PersistentRecords = {RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave,
                                     .StorageKey = "BonusCoinWheel", .CloudName = "WheelOfFortuneBonusCoinCollection")},
        .GrantReachedRewards =
            [] { GrantMissionRewards(Save::WheelOfFortuneMissionSave, Base::WheelOfFortuneMissionTable); },
        .ResetPeriodData = [] { Save::WheelOfFortuneSave.ResetEvent(); }};
}
