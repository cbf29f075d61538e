// The player's progress in the boss hunt, followed by the definition of this event.
#include "save/events/DailyBoss.h"

#include <cmath>

#include "framework/Events.h"
#include "framework/LocalTime.h"
#include "framework/UnbiasedTime.h"
#include "save/Tuning.h"
#include "save/events/DefineEvent.h"
#include "save/player/User.h"

DailyBossSave Save::DailyBoss;
BossHunterTicketCollectionSave Save::BossHunterTicket;

void DailyBossSave::SubtractStamina() {
    Stamina = std::max(Stamina - 1, 0);
    On::ChangeStamina.Post();
}

void DailyBossSave::PlusStamina() {
    Stamina = std::min(Stamina + 1, Constant::MaxStamina);
    On::ChangeStamina.Post();
}

void DailyBossSave::AddBossKilled(int killedBossCount) {
    NumberBossKilled += killedBossCount;
    CheckCanGet(Tuning().DailyBoss_BossKilledPass);
    On::DailyBossChangeBossKilled.Post(NumberBossKilled);
}

int DailyBossSave::GetCurrentPass(int killedBossCount, int bossesPerPassStep) {
    return GetReachedStep(killedBossCount, bossesPerPassStep, Base::DailyBossPass.size());
}

void DailyBossSave::NextDay() {
    Stamina = Constant::MaxStamina;
    ResetDailyProgress();
}

void DailyBossSave::Fix() {
    GetDailyMissions().AddMissingMissions();
    DailyBossEnable = true;
}

int DailyBossUtils::GetCooldownTimeToEndDay() {
    const DateTime now = UnbiasedTime::UtcNow();
    const TimeSpan timeUntilMidnight = GetNextLocalMidnight(now) - now;
    return int(std::lround(timeUntilMidnight.TotalSeconds()));
}

namespace {
void RecordPackagePurchase(int packageId) {
    Save::DailyBoss.BuyExchange(packageId);
    On::DailyBossBuyExchangeSuccess.Post(packageId);
}
}  // namespace

EventDefinition DefineDailyBoss() {
    using Mission = DailyBossMissionType;
    // The player gets a trophy for each killed boss, and can exchange trophies for items.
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
