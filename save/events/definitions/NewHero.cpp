// Defines the event of the current banner hero.
#include "save/events/NewHero.h"

#include "framework/Events.h"
#include "save/RemoteConfig.h"
#include "save/events/DefineEvent.h"
#include "save/player/Banners.h"

namespace {
void RecordPackagePurchase(int packageId) {
    Save::NewHeroMode.heroModeSave.BuyExchangeItem(packageId);
    On::NewHeroModeBuyExchangeSuccess.Post(packageId);
    On::NewHeroModeChangeMedal.Post();
}

// Grants the rewards of all reached missions. The last mission grants the hero on whose banner the player has made the
// most draws in this event period. This hero can differ from the scheduled hero, because the remote configuration can
// change during the period.
void GrantReachedRewards() {
    if (!EventPeriods::IsEventOpenToPlayer(GameEvent::NewHero)) return;
    const DateTime periodStart = EventPeriods::GetOpenPeriod(GameEvent::NewHero).Start;
    const int scheduledHero = Save::RemoteConfig.GetBannerHeroAt(periodStart);
    const int wonHero = Save::SBanner.FindHeroOfMostUsedBanner(periodStart).value_or(scheduledHero);
    Base::SetBannerHero(wonHero);  // replaces the placeholder in the rewards of the missions
    Utils::GrantUnclaimedRewards(Save::NewHeroMode.heroModeSave.Mission.ClaimReachedTargets());
}

void ResetPeriodData() {
    Save::NewHeroMode.Reset();
    Save::SBanner.ResetDrawCounts();
}
}  // namespace

EventDefinition DefineNewHero() {
    using Mission = NewHeroModeMissionType;
    return {.Id = GameEvent::NewHero,
            .GetCalendarSchedule = EventSchedule::GetNewHeroSchedule,
            .ActionCounters = CreateActionCounters(Save::NewHeroMode, &NewHeroModeSave::AddMission,
                                                   {{PlayerAction::OpenChest, Mission::OpenChest},
                                                    {PlayerAction::OpenBanner, Mission::OpenSChest},
                                                    {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                                    {PlayerAction::PlayBattle, Mission::PlayBattle},
                                                    {PlayerAction::PlayPvp, Mission::PlayPvp},
                                                    {PlayerAction::DefeatEnemy, Mission::DefeatEnemy},
                                                    {PlayerAction::SpendDiamonds, Mission::ConsumeDiamond},
                                                    {PlayerAction::SpendCoins, Mission::ConsumeCoin}}),
            .Token = LootData(LootType::MedalHeroMode),
            .AddToken = [](int medals) { Save::NewHeroMode.IncreaseMedal(medals); },
            .GetTokenCount = [] { return Save::NewHeroMode.heroModeSave.Medal; },
            .Packages = {.Rows = &Base::NewHeroModeExchange,
                         .Source = "New Hero Exchange",
                         .RecordPurchase = RecordPackagePurchase},
            // Includes the record of the banner, which counts the draws in the event period.
            .PeriodRecords = {RECORD(NewHeroModeSave, NewHeroMode, .StorageKey = "NewHeroModeSave",
                                     .CloudName = "HeroMode"),
                              RECORD(SBannersSave, SBanner, .StorageKey = "SBanner", .CloudName = "SBanner")},
            .PersistentRecords = {RECORD(TicketNewHeroCollectionSave, TicketNewHero, .StorageKey = "BonusNewHeroTicket",
                                         .CloudName = "NewHeroTicketBonus")},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = ResetPeriodData,
            .SetEndTime = [](DateTime end) { Save::NewHeroMode.EndTime = end; }};
}
