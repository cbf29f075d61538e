// The player's progress in the Halloween event, followed by the definition of this event.
#include "save/events/Halloween.h"

#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/DefineEvent.h"
#include "save/events/EventDefinition.h"

HalloweenSave Save::Halloween;
BonusTicketHalloweenCollectionSave Save::BonusTicketHalloween;

void HalloweenSave::CheckCanGet(int pumpkinsPerPassStep) {
    CanGet = GetReachedStep(Pumpkin, pumpkinsPerPassStep, Base::HalloweenPass.size());
}

int HalloweenSave::TrackingHalloweenPassLevelUp(int pumpkinsPerPassStep) {
    const int previousStep = CanGet;
    CheckCanGet(pumpkinsPerPassStep);
    return std::max(CanGet - previousStep, 0);
}

void HalloweenSave::AddPumpkin(int count) {
    Pumpkin += count;
    NewPumpkin += count;
    On::ChangePumpkin.Post(Pumpkin);
}

void HalloweenSave::SubtractPumpkin(int count) {
    NewPumpkin -= count;
    On::ChangePumpkin.Post(Pumpkin);
}

void HalloweenSave::PlusHeart() {
    Heart = std::min(Heart + 1, Constant::MaxHeart);
    On::ChangeHeartHalloween.Post();
}

void HalloweenSave::StackMission(HalloweenMissionType missionType, int progressToAdd) {
    Mission[missionType] += progressToAdd;
    // Defeated enemies are not saved until the battle ends.
    if (missionType != HalloweenMissionType::DefeatEnemy) Save::MarkRecordsChanged();
    On::CompleteMissionHalloween.Post();
}

void HalloweenSave::ClaimExchangeItem(int exchangedItemId) {
    if (IncrementClaimCount(Exchanges, exchangedItemId)) On::ClaimExchangeHalloween.Post();
}

void HalloweenSave::Reset() {
    ResetPassProgress();
    Pumpkin = 0;
    NewPumpkin = 0;
    Heart = Constant::MaxHeart;
    ResetEntries(Exchanges);
    Save::MarkRecordsChanged();
}

void HalloweenSave::NextDay() {
    Heart = Constant::MaxHeart;
    ResetDailyProgress();
}

void HalloweenSave::Fix() {
    // The period stays open during the grace day after the end of the event, when the event is already inactive.
    const DateTime lastActiveDay = EventPeriods::GetOpenPeriod(GameEvent::Halloween).End;
    HalloweenEnable = UnbiasedTime::UtcNow().Date() <= lastActiveDay;
    AddMissingEntries(Exchanges, Base::HalloweenExchangeTable);
    GetDailyMissions().AddMissingMissions();
}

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
            .GetTokenCount = [] { return Save::Halloween.GetUnspentPumpkins(); },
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
