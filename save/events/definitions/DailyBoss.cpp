// Defines the boss hunt, which is always open.
#include "save/events/DailyBoss.h"

#include "framework/Events.h"
#include "save/events/DefineEvent.h"

namespace {
void RecordPackagePurchase(int packageId) {
    Save::DailyBoss.BuyExchange(packageId);
    On::DailyBossBuyExchangeSuccess.Post(packageId);
}
}  // namespace

EventDefinition DefineDailyBoss() {
    using Mission = DailyBossMissionType;
    // The player gets a trophy for each killed boss. So the number of trophies is the number of killed bosses.
    const LootData bossTrophy(LootType::DailyBoss);
    return {.Id = GameEvent::DailyBoss,
            .ActionCounters = CreateActionCounters(Save::DailyBoss, &DailyBossSave::StackMission,
                                                   {{PlayerAction::OpenChest, Mission::OpenChest},
                                                    {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                                    {PlayerAction::PlayBattle, Mission::PlayBattle},
                                                    {PlayerAction::PlayPvp, Mission::PlayPvp},
                                                    {PlayerAction::PlayDailyBoss, Mission::PlayDailyBoss},
                                                    {PlayerAction::DefeatEnemy, Mission::DefeatEnemy}}),
            .Token = bossTrophy,
            .AddToken = [](int trophies) { Save::DailyBoss.AddBossKilled(trophies); },
            .GetTokenCount = [] { return Save::DailyBoss.NumberBossKilled; },
            .Packages = {.Rows = &Base::DailyBossExchange,
                         .Source = "DailyBoss Exchange",
                         .RecordPurchase = RecordPackagePurchase},
            .PassNameTextKey = "EventMode/event_3",
            .UnlockPremium = [] { return Save::DailyBoss.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::DailyBoss.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(DailyBossSave, DailyBoss, .StorageKey = "DailyBoss", .CloudName = "DailyBoss")},
            .PersistentRecords = {RECORD(BossHunterTicketCollectionSave, BossHunterTicket,
                                         .StorageKey = "BonusBossHunterTicket", .CloudName = "BossTicketBonus")}};
}
