// The player's progress in the event of the current banner hero: missions, shops and tickets.
#include "save/events/NewHero.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/Events.h"
#include "save/RemoteConfig.h"
#include "save/events/DefineEvent.h"
#include "save/events/Missions.h"
#include "save/player/Banners.h"
#include "save/player/User.h"

NewHeroModeSave Save::NewHeroMode;
TicketNewHeroCollectionSave Save::TicketNewHero;

namespace {
using Purchases = std::vector<NewHeroModeShopEntitySave>;

template <class Rows>
void AddMissingPurchases(Purchases& purchases, const Rows& tableRows) {
    AddMissingEntries(purchases, tableRows);
    for (NewHeroModeShopEntitySave& purchase : purchases)
        if (auto* tableRow = tableRows.Find(purchase.Id)) purchase.Limit = tableRow->Limit;
}

// Counts a purchase and writes it to the log. Returns false if the item is sold out or does not exist. `logFormat`
// contains two placeholders: {0} for the item's ID, and {1} for the new number of purchases.
bool CountPurchase(Purchases& purchases, int itemId, const char* logFormat) {
    NewHeroModeShopEntitySave* purchase = FindEntry(purchases, itemId);
    if (!purchase || purchase->Bought >= purchase->Limit) return false;
    purchase->Bought++;
    Log(Format(logFormat, itemId, purchase->Bought));
    return true;
}

// Adds missing missions. Also updates the targets of all missions, because the table can have changed.
void UpdateMissions(std::map<NewHeroModeMissionType, NewHeroModeMissionEntitySave>& missions) {
    for (auto& missionRow : Base::NewHeroModeMission) {
        NewHeroModeMissionEntitySave& mission = missions[missionRow.Type];
        std::vector<NewHeroModeMissionAchievementEntity>& targets = mission.List;
        mission.Type = missionRow.Type;
        targets.resize(missionRow.Targets.size());
        for (size_t i = 0; i < targets.size(); i++) targets[i].Target = missionRow.Targets[i];
    }
}

void ResetPurchases(Purchases& purchases) {
    for (NewHeroModeShopEntitySave& purchase : purchases) purchase.Bought = 0;
}
}  // namespace

int NewHeroModeMissionEntitySave::GetClaimedRewardCount() const {
    return int(std::ranges::count_if(List, &NewHeroModeMissionAchievementEntity::Claimed));
}

void NewHeroModeMissionEntitySave::ClaimAchievement() {
    for (NewHeroModeMissionAchievementEntity& target : List) {
        const bool canClaim = !target.Claimed && target.Target <= Progress;
        if (canClaim) {
            target.Claimed = true;
            return;
        }
    }
}

void NewHeroModeEntitySave::ClaimMissionAchievement(NewHeroModeMissionType missionType) {
    if (auto* mission = FindValue(Mission.Dictionary, missionType)) mission->ClaimAchievement();
}

std::vector<LootData> NewHeroModeEntitySave::ClaimReachedMissionTargets() {
    std::vector<LootData> rewards;
    for (auto& tableRow : Base::NewHeroModeMission) {
        NewHeroModeMissionEntitySave& mission = Mission.Dictionary[tableRow.Type];
        for (size_t i = 0; i < mission.List.size(); i++) {
            NewHeroModeMissionAchievementEntity& target = mission.List[i];
            const bool canClaim = !target.Claimed && target.Target <= mission.Progress;
            if (!canClaim) continue;
            target.Claimed = true;
            rewards.push_back(tableRow.Rewards.at(i));
        }
    }
    return rewards;
}

bool NewHeroModeEntitySave::BuyExchangeItem(int itemId) {
    return CountPurchase(Exchange.List, itemId, "Bought Exchange {0} - number: {1}");
}
bool NewHeroModeEntitySave::BuyShopItem(int itemId) {
    return CountPurchase(Shop.ShopBought, itemId, "Bought successfull id - {0} - number: {1}");
}
NewHeroModeShopEntitySave* NewHeroModeEntitySave::GetExchangeItem(int itemId) {
    return FindEntry(Exchange.List, itemId);
}
NewHeroModeShopEntitySave* NewHeroModeEntitySave::GetShopItem(int itemId) { return FindEntry(Shop.ShopBought, itemId); }

void NewHeroModeEntitySave::Fix() {
    UpdateMissions(Mission.Dictionary);
    AddMissingPurchases(Exchange.List, Base::NewHeroModeExchange);
    AddMissingPurchases(Shop.ShopBought, Base::NewHeroModeShop);
}

void NewHeroModeEntitySave::Reset() {
    Medal = 0;
    for (auto& [type, mission] : Mission.Dictionary) {
        mission.Progress = 0;
        for (NewHeroModeMissionAchievementEntity& target : mission.List) target.Claimed = false;
    }
    ResetPurchases(Exchange.List);
    ResetPurchases(Shop.ShopBought);
}

void NewHeroModeSave::AddMission(NewHeroModeMissionType missionType, int64_t progressToAdd) {
    NewHeroModeMissionEntitySave* mission = FindValue(heroModeSave.Mission.Dictionary, missionType);
    if (!mission) return;
    // `progressToAdd` is negative for a refund.
    mission->Progress = std::max<int64_t>(mission->Progress + progressToAdd, 0);
}

void NewHeroModeSave::SubtractEnergy() {
    Energy = std::max(Energy - 1, 0);
    On::ChangeStamina.Post();
}

void NewHeroModeSave::PlustEnergy() {
    Energy = std::min(Energy + 1, Constant::MaxHeart);
    On::ChangeStamina.Post();
}

void NewHeroModeSave::Reset() {
    Energy = Constant::MaxHeart;
    NewHeroEnable = true;
    IsTriedFirstTimeInDay = false;
    heroModeSave.Reset();
}

void NewHeroModeSave::NextDay() {
    Energy = Constant::MaxHeart;
    IsTriedFirstTimeInDay = false;
}

void NewHeroModeSave::Fix() {
    Base::SetBannerHero(Save::RemoteConfig.HeroBannerS());
    heroModeSave.Fix();
}

HeroType Utils::GetBannerHeroWeek() { return HeroType(Save::RemoteConfig.HeroBannerS()); }

namespace {
void RecordPackagePurchase(int packageId) {
    Save::NewHeroMode.heroModeSave.BuyExchangeItem(packageId);
    On::NewHeroModeBuyExchangeSuccess.Post(packageId);
    On::NewHeroModeChangeMedal.Post();
}

// Grants the rewards that the player has reached in the new-hero event. One reward is the hero on whose banner the
// player has made the most draws in this event period. This hero can differ from the scheduled hero, because the remote
// configuration can change during the period.
void GrantReachedRewards() {
    if (!EventPeriods::IsEventOpenToPlayer(GameEvent::NewHero)) return;
    const DateTime periodStart = EventPeriods::GetOpenPeriod(GameEvent::NewHero).Start;
    const int scheduledHero = Save::RemoteConfig.GetBannerHeroAt(periodStart);
    Base::SetBannerHero(Save::SBanner.FindHeroOfMostUsedBanner(periodStart).value_or(scheduledHero));
    Utils::GrantUnclaimedRewards(Save::NewHeroMode.heroModeSave.ClaimReachedMissionTargets());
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
