#include "save/events/EventDefinition.h"

#include "content/store/BattlePass.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/EventPeriods.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"
#include "save/player/Chests.h"
#include "save/player/Offers.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"

namespace {
// Plain names for records whose names are hard to understand.
NewHeroModeEntitySave& newHeroProgress = Save::NewHeroMode.heroModeSave;
MissionBingoSave& bingoMissions = Save::MissionBingoSave;
WheelOfFortuneSave& wheelOfFortune = Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave& wheelMissions = Save::WheelOfFortuneMissionSave;
BattlePassSave& battlePass = Save::BattlePassVaruziv;

constexpr const char* BattlePassNameTextKey = "BattlePass/Varuziv";
constexpr const char* HeroPassNameTextKey = "BattlePass/Rovaza";

using ActionCounters = std::map<PlayerAction, std::function<void(int64_t)>>;

// Returns functions that add player actions to the progress of missions. `addProgress` is a method of the record.
template <class Record, class RecordBase, NamedEnum Mission, class Amount>
ActionCounters CreateActionCounters(Record& record, void (RecordBase::*addProgress)(Mission, Amount),
                                    const std::map<PlayerAction, std::type_identity_t<Mission>>& missions) {
    ActionCounters counters;
    for (auto& [action, countedMission] : missions)
        counters[action] = [&record, addProgress, mission = countedMission](int64_t amount) {
            (record.*addProgress)(mission, Amount(amount));
        };
    return counters;
}

// Returns the counters for missions of the pizza, bingo and wheel events.
template <class Record, class RecordBase, NamedEnum Mission>
ActionCounters CreateCommonActionCounters(Record& record, void (RecordBase::*addProgress)(Mission, int)) {
    return CreateActionCounters(record, addProgress,
                                {{PlayerAction::Login, Mission::Login},
                                 {PlayerAction::DefeatEnemy, Mission::KillEnemy},
                                 {PlayerAction::PlayBattle, Mission::StartBattle},
                                 {PlayerAction::OpenChest, Mission::GachaChest}});
}

// Returns the unclaimed rewards of a pass up to `reachedStep`, and marks them as claimed. `track` selects the free or
// the premium rewards.
template <class Steps>
std::vector<LootData> ClaimPassRewards(const Steps& steps, std::vector<LootData> PassStepEntity::*track,
                                       int reachedStep, int& claimedStep) {
    std::vector<LootData> rewards;
    while (claimedStep < reachedStep) {
        claimedStep++;
        std::ranges::copy(steps[claimedStep].*track, std::back_inserter(rewards));
    }
    return rewards;
}

template <class Pass, class Steps>
void GrantPassRewards(Pass& pass, const Steps& steps, int reachedStep, bool hasPremium) {
    std::vector<LootData> rewards = ClaimPassRewards(steps, &PassStepEntity::Free, reachedStep, pass.ReceivedFree);
    if (hasPremium)
        std::ranges::copy(ClaimPassRewards(steps, &PassStepEntity::Premium, reachedStep, pass.ReceivedPremium),
                          std::back_inserter(rewards));
    Utils::GrantUnclaimedRewards(rewards);
}

void GrantPassRewards(BattlePassProgress& pass, const CountedPassTable& steps) {
    const int reachedStep = FindLastReachedStep(steps, pass.Enemy);
    GrantPassRewards(pass, steps, reachedStep, pass.BoughtPremium);
}

template <class Mission, class Row>
bool HasUnclaimedReward(const Mission& mission, const Row& row) {
    const bool hasTargetLeft = mission.Claim < int(row.Targets.size());
    return hasTargetLeft && mission.Value >= row.Targets[mission.Claim];
}

// Grants the unclaimed rewards of all reached mission targets.
template <class EventMissions, class MissionTable>
void GrantMissionRewards(EventMissions& eventMissions, const MissionTable& missionTable) {
    std::vector<LootData> rewards;
    for (auto& missionRow : missionTable) {
        auto* mission = eventMissions.GetMission(missionRow.Id);
        if (!mission) continue;
        int& claimedTargetCount = mission->Claim;
        while (HasUnclaimedReward(*mission, missionRow)) {
            rewards.push_back(missionRow.Rewards[claimedTargetCount]);
            claimedTargetCount++;
        }
    }
    Utils::GrantUnclaimedRewards(rewards);
}

// The following functions define the events. The storage keys and cloud names of records must never change, even if
// they do not match the name of the event.

// Notifies listeners that the player has bought a package in the pizza, bingo or wheel event. On::OnChangePizza is
// posted for all three events, despite its name.
void PostPackageBought(int packageId) {
    On::BuyPackageSuccess.Post(packageId);
    On::OnChangePizza.Post();
}

void AddPizzas(int count) { Save::BattleFood.IncreasePizza(count); }
int CountPizzas() { return Save::BattleFood.NewPizzaAmount; }

void RecordBattleFoodPackage(int packageId) {
    Save::BattleFood.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantBattleFoodRewards() {
    BattleFoodSave& battleFood = Save::BattleFood;
    if (EventPeriods::IsEventOpenToPlayer(GameEvent::BattleFood))
        GrantMissionRewards(battleFood, Base::PizzaMissonTable);
    battleFood.CheckCanGet();
    // Members who play without ads receive the premium rewards. Other players have to watch an ad for each premium
    // reward.
    const bool hasPremium = WasAdFreeMemberAt(battleFood.EndTime);
    GrantPassRewards(battleFood, Base::MissionBattleFood, battleFood.CanGet, hasPremium);
}

StoredRecord GetBattleFoodRecord() {
    return RECORD(BattleFoodSave, BattleFood, .StorageKey = "BattleFood", .CloudName = "BattleFood");
}
StoredRecord GetBattleFoodTicketRecord() {
    return RECORD(TicketPizzaCollectionSave, TicketPizza, .StorageKey = "BonusPizzaTicket",
                  .CloudName = "PizzaTicketBonus");
}

EventDefinition DefineBattleFood() {
    return {.Id = GameEvent::BattleFood,
            .Announcement = {{.Start = {.Name = "Time_start_pizza_mode", .Default = "2023-09-15 00:00"},
                              .End = {.Name = "Time_end_pizza_mode", .Default = "2023-10-25 06:00"},
                              .GraceDays = 1}},
            .ActionCounters = CreateCommonActionCounters(Save::BattleFood, &BattleFoodSave::StackMission),
            .Token = LootData(LootType::Pizza),
            .AddToken = AddPizzas,
            .GetTokenCount = CountPizzas,
            .Packages = {.Rows = &Base::PizzaPackageTable,
                         .Source = "Pizza Package",
                         .RecordPurchase = RecordBattleFoodPackage},
            .PeriodRecords = {GetBattleFoodRecord()},
            .PersistentRecords = {GetBattleFoodTicketRecord()},
            .GrantReachedRewards = GrantBattleFoodRewards,
            .ResetPeriodData = [] { Save::BattleFood.Reset(); },
            .RepairEventRecords = [] { Save::BattleFood.Fix(); },
            .SetEndTime = [](DateTime end) { Save::BattleFood.EndTime = end; }};
}

ActionCounters CreateChristmasActionCounters() {
    using Mission = ChristmasMissionType;
    const auto addMissionProgress = &ChristmasSave::StackMission;
    return CreateActionCounters(Save::Christmas, addMissionProgress,
                                {{PlayerAction::OpenChest, Mission::OpenChest},
                                 {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                 {PlayerAction::PlayPvp, Mission::PlayPvp}});
}

void RecordChristmasPackage(int packageId) {
    Save::Christmas.BuyExchange(packageId);
    On::BuyChristmasExchangeSuccess.Post(packageId);
}

void GrantChristmasRewards() {
    Save::Christmas.CheckCanGet(Tuning().Christmas_GiftBoxPass);
    GrantPassRewards(Save::Christmas, Base::ChristmasPass, Save::Christmas.CanGet, Save::Christmas.BoughtPremium);
}

EventDefinition DefineChristmas() {
    return {.Id = GameEvent::Christmas,
            .GetCalendarSchedule = EventSchedule::GetChristmasSchedule,
            .ActionCounters = CreateChristmasActionCounters(),
            .Token = LootData(LootType::ChristmasBox),
            .AddToken = [](int giftBoxes) { Save::Christmas.AddGiftBox(giftBoxes); },
            .GetTokenCount = [] { return Save::Christmas.GiftBox; },
            .Packages = {.Rows = &Base::ChristmasExchange,
                         .Source = "Christmas Exchange",
                         .RecordPurchase = RecordChristmasPackage,
                         .CountsAsSpentMoney = false},
            .PassNameTextKey = "EventMode/event_1",
            .UnlockPremium = [] { return Save::Christmas.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::Christmas.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(ChristmasSave, Christmas, .StorageKey = "Christmas", .CloudName = "Christmas")},
            .GrantReachedRewards = GrantChristmasRewards,
            .ResetPeriodData = [] { Save::Christmas.Reset(); },
            .RepairEventRecords = [] { Save::Christmas.Fix(); },
            .SetEndTime = [](DateTime end) { Save::Christmas.EndTime = end; }};
}

ActionCounters CreateHalloweenActionCounters() {
    using Mission = HalloweenMissionType;
    const auto addMissionProgress = &HalloweenSave::StackMission;
    return CreateActionCounters(Save::Halloween, addMissionProgress,
                                {{PlayerAction::OpenChest, Mission::OpenChest},
                                 {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                 {PlayerAction::PlayBattle, Mission::PlayBattle},
                                 {PlayerAction::PlayPvp, Mission::PlayPvp},
                                 {PlayerAction::DefeatEnemy, Mission::DefeatEnemy}});
}

void RecordHalloweenPackage(int packageId) {
    Save::Halloween.BuyExchange(packageId);
    On::BuyHalloweenExchangeSuccess.Post(packageId);
}

void GrantHalloweenRewards() {
    Save::Halloween.CheckCanGet(Tuning().PumpkinHaloweenPass);
    GrantPassRewards(Save::Halloween, Base::HalloweenPass, Save::Halloween.CanGet, Save::Halloween.BoughtPremium);
}

EventDefinition DefineHalloween() {
    return {.Id = GameEvent::Halloween,
            .Announcement = {{.Start = {.Name = "Time_start_halloween_event", .Default = "2023-09-20 00:00"},
                              .End = {.Name = "Time_end_halloween_event", .Default = "2023-10-25 06:00"},
                              .GraceDays = 1}},
            .ActionCounters = CreateHalloweenActionCounters(),
            .Token = LootData(LootType::Pumpkin),
            .AddToken = [](int pumpkins) { Save::Halloween.AddPumpkin(pumpkins); },
            .GetTokenCount = [] { return Save::Halloween.GetUnspentPumpkins(); },
            .Packages = {.Rows = &Base::HalloweenPackageTable,
                         .Source = "Halloween Exchange",
                         .RecordPurchase = RecordHalloweenPackage},
            .PassNameTextKey = "EventMode/event_2",
            .UnlockPremium = [] { return Save::Halloween.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::Halloween.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(HalloweenSave, Halloween, .StorageKey = "Halloween", .CloudName = "Halloween")},
            .PersistentRecords = {RECORD(BonusTicketHalloweenCollectionSave, BonusTicketHalloween,
                                         .StorageKey = "BonusHalloweenTicket", .CloudName = "BonusHalloweenTicket")},
            .GrantReachedRewards = GrantHalloweenRewards,
            .ResetPeriodData = [] { Save::Halloween.Reset(); },
            .RepairEventRecords = [] { Save::Halloween.Fix(); },
            .SetEndTime = [](DateTime end) { Save::Halloween.EndTime = end; }};
}

ActionCounters CreateDailyBossActionCounters() {
    using Mission = DailyBossMissionType;
    const auto addMissionProgress = &DailyBossSave::StackMission;
    return CreateActionCounters(Save::DailyBoss, addMissionProgress,
                                {{PlayerAction::OpenChest, Mission::OpenChest},
                                 {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                 {PlayerAction::PlayBattle, Mission::PlayBattle},
                                 {PlayerAction::PlayPvp, Mission::PlayPvp},
                                 {PlayerAction::PlayDailyBoss, Mission::PlayDailyBoss},
                                 {PlayerAction::DefeatEnemy, Mission::DefeatEnemy}});
}

void RecordDailyBossPackage(int packageId) {
    Save::DailyBoss.BuyExchange(packageId);
    On::DailyBossBuyExchangeSuccess.Post(packageId);
}

// The player gets a trophy for each killed boss, and can exchange trophies for items.
void AddBossTrophies(int count) { Save::DailyBoss.AddBossKilled(count); }
int CountBossTrophies() { return Save::DailyBoss.NumberBossKilled; }

StoredRecord GetDailyBossTicketRecord() {
    return RECORD(BossHunterTicketCollectionSave, BossHunterTicket, .StorageKey = "BonusBossHunterTicket",
                  .CloudName = "BossTicketBonus");
}

EventDefinition DefineDailyBoss() {
    const LootData bossTrophy(LootType::DailyBoss);
    return {.Id = GameEvent::DailyBoss,
            .ActionCounters = CreateDailyBossActionCounters(),
            .Token = bossTrophy,
            .AddToken = AddBossTrophies,
            .GetTokenCount = CountBossTrophies,
            .Packages = {.Rows = &Base::DailyBossExchange,
                         .Source = "DailyBoss Exchange",
                         .RecordPurchase = RecordDailyBossPackage},
            .PassNameTextKey = "EventMode/event_3",
            .UnlockPremium = [] { return Save::DailyBoss.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::DailyBoss.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(DailyBossSave, DailyBoss, .StorageKey = "DailyBoss", .CloudName = "DailyBoss")},
            .PersistentRecords = {GetDailyBossTicketRecord()}};
}

ActionCounters CreateTitanActionCounters() {
    using Mission = TitanMissionType;
    const auto addMissionProgress = &TitanSave::CompleteMission;
    return CreateActionCounters(Save::Titan, addMissionProgress,
                                {{PlayerAction::PlayTitan, Mission::PlayTitan},
                                 {PlayerAction::KillTitan, Mission::KillTitanByPlayer},
                                 {PlayerAction::DieToTitan, Mission::KillPlayerByTitan},
                                 {PlayerAction::BecomeTitan, Mission::BecomeTitan},
                                 {PlayerAction::WinTitanBattle, Mission::TopOne}});
}

void RecordTitanPackage(int packageId) {
    Save::Titan.BuyExchange(packageId);
    On::TitanBuyExchangeSuccess.Post(packageId);
    On::TitanChangeMedal.Post();
}

StoredRecord GetTitanTicketRecord() {
    return RECORD(TicketTitanCollectionSave, TicketTitan, .StorageKey = "BonusTitanTicket",
                  .CloudName = "TitanTicketBonus");
}

EventDefinition DefineTitan() {
    return {
        .Id = GameEvent::Titan,
        .ActionCounters = CreateTitanActionCounters(),
        .Token = LootData(LootType::MedalTitan),
        .AddToken = [](int medals) { Save::Titan.AddMedals(medals); },
        .GetTokenCount = [] { return Save::Titan.Medal; },
        .Packages = {.Rows = &Base::TitanExchange, .Source = "Titan Exchange", .RecordPurchase = RecordTitanPackage},
        .PeriodRecords = {RECORD(TitanSave, Titan, .StorageKey = "Titan", .CloudName = "Titan")},
        .PersistentRecords = {GetTitanTicketRecord()}};
}

ActionCounters CreateNewHeroActionCounters() {
    using Mission = NewHeroModeMissionType;
    const auto addMissionProgress = &NewHeroModeSave::AddMission;
    return CreateActionCounters(Save::NewHeroMode, addMissionProgress,
                                {{PlayerAction::OpenChest, Mission::OpenChest},
                                 {PlayerAction::OpenBanner, Mission::OpenSChest},
                                 {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                 {PlayerAction::PlayBattle, Mission::PlayBattle},
                                 {PlayerAction::PlayPvp, Mission::PlayPvp},
                                 {PlayerAction::DefeatEnemy, Mission::DefeatEnemy},
                                 {PlayerAction::SpendDiamonds, Mission::ConsumeDiamond},
                                 {PlayerAction::SpendCoins, Mission::ConsumeCoin}});
}

void RecordNewHeroPackage(int packageId) {
    newHeroProgress.BuyExchangeItem(packageId);
    On::NewHeroModeBuyExchangeSuccess.Post(packageId);
    On::NewHeroModeChangeMedal.Post();
}

// Grants the rewards that the player has reached in the new-hero event. One reward is the hero on whose banner the
// player has made the most draws in this event period. This hero can differ from the scheduled hero, because the remote
// configuration can change during the period.
void GrantNewHeroRewards() {
    if (!EventPeriods::IsEventOpenToPlayer(GameEvent::NewHero)) return;
    const DateTime periodStart = EventPeriods::GetOpenPeriod(GameEvent::NewHero).Start;
    const int scheduledHero = Save::RemoteConfig.GetBannerHeroAt(periodStart);
    Base::SetBannerHero(Save::SBanner.FindHeroOfMostUsedBanner(periodStart).value_or(scheduledHero));
    Utils::GrantUnclaimedRewards(newHeroProgress.ClaimReachedMissionTargets());
}

void ResetNewHeroPeriod() {
    Save::NewHeroMode.Reset();
    Save::SBanner.ResetDrawCounts();
}

void AddNewHeroMedals(int count) { Save::NewHeroMode.IncreaseMedal(count); }
int CountNewHeroMedals() { return newHeroProgress.Medal; }

StoredRecord GetNewHeroRecord() {
    return RECORD(NewHeroModeSave, NewHeroMode, .StorageKey = "NewHeroModeSave", .CloudName = "HeroMode");
}
StoredRecord GetHeroBannerRecord() {
    return RECORD(SBannersSave, SBanner, .StorageKey = "SBanner", .CloudName = "SBanner");
}
StoredRecord GetNewHeroTicketRecord() {
    return RECORD(TicketNewHeroCollectionSave, TicketNewHero, .StorageKey = "BonusNewHeroTicket",
                  .CloudName = "NewHeroTicketBonus");
}

EventDefinition DefineNewHero() {
    return {.Id = GameEvent::NewHero,
            .GetCalendarSchedule = EventSchedule::GetNewHeroSchedule,
            .ActionCounters = CreateNewHeroActionCounters(),
            .Token = LootData(LootType::MedalHeroMode),
            .AddToken = AddNewHeroMedals,
            .GetTokenCount = CountNewHeroMedals,
            .Packages = {.Rows = &Base::NewHeroModeExchange,
                         .Source = "New Hero Exchange",
                         .RecordPurchase = RecordNewHeroPackage},
            // Includes the record of the banner, which counts the draws in the event period.
            .PeriodRecords = {GetNewHeroRecord(), GetHeroBannerRecord()},
            .PersistentRecords = {GetNewHeroTicketRecord()},
            .GrantReachedRewards = GrantNewHeroRewards,
            .ResetPeriodData = ResetNewHeroPeriod,
            .RepairEventRecords = [] { Save::NewHeroMode.Fix(); },
            .SetEndTime = [](DateTime end) { Save::NewHeroMode.EndTime = end; }};
}

void AddBingoTickets(int count) { Save::User.Currency[CurrencyType::BingoTicket] += count; }
int CountBingoTickets() { return int(Save::User.Currency[CurrencyType::BingoTicket]); }

void RecordBingoPackage(int packageId) {
    Save::PackageBingoSave.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantBingoRewards() {
    GrantMissionRewards(bingoMissions, Base::BingoMissionTable);
    Save::Bingo.GrantUnclaimedMilestoneRewards();
}

StoredRecord GetBingoCardRecord() { return RECORD(BingoSave, Bingo, .StorageKey = "Bingo", .CloudName = "Bingo"); }
StoredRecord GetBingoMissionRecord() {
    return RECORD(MissionBingoSave, MissionBingoSave, .StorageKey = "BingoMission", .CloudName = "BingoMission");
}
StoredRecord GetBingoPackageRecord() {
    return RECORD(PackageBingoSave, PackageBingoSave, .StorageKey = "PackageBingo", .CloudName = "PackageBingo");
}

EventDefinition DefineBingo() {
    return {
        .Id = GameEvent::Bingo,
        .Announcement = {{.Start = {.Name = "time_start_bingo_event", .Default = "2023-09-20 00:00"},
                          .End = {.Name = "time_end_bingo_event", .Default = "2023-10-25 06:00"}}},
        .ActionCounters = CreateCommonActionCounters(bingoMissions, &MissionBingoSave::StackMission),
        .Token = LootData(CurrencyData{.Type = CurrencyType::BingoTicket}),
        .AddToken = AddBingoTickets,
        .GetTokenCount = CountBingoTickets,
        .Packages = {.Rows = &Base::BingoPackageTable, .Source = "Bingo Package", .RecordPurchase = RecordBingoPackage},
        .PeriodRecords = {GetBingoCardRecord(), GetBingoMissionRecord(), GetBingoPackageRecord()},
        .GrantReachedRewards = GrantBingoRewards,
        .ResetPeriodData = [] { Save::Bingo.Reset(); },
        .RepairEventRecords = [] { Save::Bingo.Fix(); }};
}

void RecordWheelPackage(int packageId) {
    Save::WheelOfFortunePackageSave.BuyPackage(packageId);
    PostPackageBought(packageId);
    On::OnChangeCoinFortune.Post();
}

void GrantWheelRewards() { GrantMissionRewards(wheelMissions, Base::WheelOfFortuneMissionTable); }

void AddWheelCoins(int count) { wheelOfFortune.PlusCoinWheel(count); }
int CountWheelCoins() { return wheelOfFortune.CoinWheelOfFortune; }

StoredRecord GetWheelRecord() {
    return RECORD(WheelOfFortuneSave, WheelOfFortuneSave, .StorageKey = "WheelOfFortuneEvent",
                  .CloudName = "WheelOfFortune");
}
StoredRecord GetWheelMissionRecord() {
    return RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave, .StorageKey = "WheelOfFortuneMission",
                  .CloudName = "WheelOfFortuneMission");
}
StoredRecord GetWheelPackageRecord() {
    return RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, .StorageKey = "PackageWheel",
                  .CloudName = "WheelOfFortunePackage");
}
StoredRecord GetWheelBonusCoinRecord() {
    return RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave,
                  .StorageKey = "BonusCoinWheel", .CloudName = "WheelOfFortuneBonusCoinCollection");
}

EventDefinition DefineWheel() {
    return {.Id = GameEvent::Wheel,
            .Announcement = {{.Start = {.Name = "time_start_wheel_event", .Default = "2023-09-20 00:00"},
                              .End = {.Name = "time_end_wheel_event", .Default = "2023-10-25 06:00"}}},
            .ActionCounters = CreateCommonActionCounters(wheelMissions, &WheelOfFortuneMissionSave::StackMission),
            .Token = LootData(WheelOfFortuneCoin),
            .AddToken = AddWheelCoins,
            .GetTokenCount = CountWheelCoins,
            .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                         .Source = "Wheel Package",
                         .RecordPurchase = RecordWheelPackage},
            .PeriodRecords = {GetWheelRecord(), GetWheelMissionRecord(), GetWheelPackageRecord()},
            .PersistentRecords = {GetWheelBonusCoinRecord()},
            .GrantReachedRewards = GrantWheelRewards,
            .ResetPeriodData = [] { wheelOfFortune.ResetEvent(); },
            .RepairEventRecords = [] { wheelOfFortune.Fix(); }};
}

bool UnlockBattlePass() {
    const bool isOfferOwned = Save::Offer.CheckOfferIsOwn(OfferType::BattlePass);
    if (!isOfferOwned) Save::Offer.RecordPurchase(OfferType::BattlePass);
    const bool isNewlyUnlocked = battlePass.BuyPremium();
    On::BuyOffer.Post(OfferType::BattlePass);
    return isNewlyUnlocked;
}

OfferSave* FindBattlePassOffer() { return FindValue(Save::Offer.Dictionary, OfferType::BattlePass); }

Value GetBattlePassPurchaseCount() {
    const OfferSave* offer = FindBattlePassOffer();
    return offer ? MakeValue(offer->Buy) : Value();
}

void SetBattlePassPurchaseCount(const Value& storedCount) {
    OfferSave* offer = FindBattlePassOffer();
    if (!offer) return;
    ReadValue(storedCount, offer->Buy);
    SanitizeLoadedData(offer->Buy);
}

// Both dates have the same default value, so the battle pass is inactive until its dates are announced.
Announcement GetBattlePassAnnouncement() {
    const std::string placeholderDate = "2023-11-07 06:00";
    return {.Start = {.Name = "Time_Start_Banner_Varuziv", .Default = placeholderDate},
            .End = {.Name = "Time_End_Banner_Varuziv", .Default = placeholderDate}};
}

StoredRecord GetBattlePassRecord() {
    return RECORD(BattlePassSave, BattlePassVaruziv, .StorageKey = "BattlePass", .CloudName = "BattlePass");
}

EventDefinition DefineBattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Announcement = GetBattlePassAnnouncement(),
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { battlePass.AddEnemy(int(kills)); }}},
            .PassNameTextKey = BattlePassNameTextKey,
            .UnlockPremium = UnlockBattlePass,
            .PeriodRecords = {GetBattlePassRecord()},
            .PeriodDataInOtherRecords = {{.GetContent = GetBattlePassPurchaseCount,
                                          .ReplaceContent = SetBattlePassPurchaseCount}},
            .GrantReachedRewards = [] { GrantPassRewards(battlePass, Base::BattlePass); },
            .ResetPeriodData = [] { battlePass.Reset(); }};
}

BattlePassCharacterSave& GetHeroPass() { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo); }

bool UnlockHeroPass() {
    const bool isNewlyUnlocked = GetHeroPass().BuyPremiumSuccess();
    On::BuyBattlePassCharacter.Post(HeroType::Gojo);
    return isNewlyUnlocked;
}

Value GetHeroPassContent() { return MakeValue(GetHeroPass()); }

void ReplaceHeroPassContent(const Value& storedPass) {
    BattlePassCharacterSave pass;
    ReadValue(storedPass, pass);
    SanitizeLoadedData(pass);
    GetHeroPass() = pass;
}

Announcement GetHeroPassAnnouncement() {
    return {.Start = {.Name = "Time_Start_Banner_Rovaza", .Default = "2023-11-07 06:00"},
            .End = {.Name = "Time_End_Banner_Rovaza", .Default = "2023-12-06 06:00"}};
}

StoredRecord GetHeroPassRecord() {
    return RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave,
                  .StorageKey = "BattlePassCharacter", .CloudName = "BattlePassCharacterCollection");
}

EventDefinition DefineHeroPass() {
    return {.Id = GameEvent::HeroPass,
            .Announcement = GetHeroPassAnnouncement(),
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { GetHeroPass().AddEnemy(int(kills)); }}},
            .PassNameTextKey = HeroPassNameTextKey,
            .UnlockPremium = UnlockHeroPass,
            .PeriodDataInOtherRecords = {{.GetContent = GetHeroPassContent, .ReplaceContent = ReplaceHeroPassContent}},
            .PersistentRecords = {GetHeroPassRecord()},
            .GrantReachedRewards = [] { GrantPassRewards(GetHeroPass(), Base::BattlePassRovaza); },
            .ResetPeriodData = [] { GetHeroPass().Reset(); }};
}
}  // namespace

bool EventDefinition::IsToken(const LootData& reward) const {
    if (!AddToken || reward.Type != Token.Type) return false;
    const CurrencyData* tokenCurrency = Token.AsCurrency();
    return !tokenCurrency || tokenCurrency->Type == reward.AsCurrency()->Type;
}

int EventDefinition::CountTokens(const std::vector<LootData>& rewards) const {
    int tokenCount = 0;
    for (const LootData& reward : rewards) {
        if (!IsToken(reward)) continue;
        const CurrencyData* currency = reward.AsCurrency();
        tokenCount += int(currency ? currency->Value : reward.GetIdOrAmount());
    }
    return tokenCount;
}

void EventDefinition::RemoveTokens(std::vector<LootData>& rewards) const {
    std::erase_if(rewards, [this](const LootData& reward) { return CountTokens({reward}) > 0; });
}

int EventDefinition::RemoveAndCountTokens() const {
    const int tokenCount = GetTokenCount ? GetTokenCount() : 0;
    AddTokensToPlayer(-tokenCount);
    return tokenCount;
}

void EventDefinition::AddTokensToPlayer(int count) const {
    if (count != 0) AddToken(count);
}

Value EventDefinition::SerializePeriodRecords() const {
    Value::List contents;
    for (const StoredRecord& record : PeriodRecords) contents.push_back(record.GetContent());
    for (const RecordPart& part : PeriodDataInOtherRecords) contents.push_back(part.GetContent());
    return contents;
}

void EventDefinition::RestorePeriodRecords(const Value::List& serializedRecords) const {
    // Contents from an older version of the game can have fewer entries.
    const size_t recordCount = std::min(serializedRecords.size(), PeriodRecords.size());
    const size_t partCount = std::min(serializedRecords.size() - recordCount, PeriodDataInOtherRecords.size());
    for (size_t i = 0; i < recordCount; i++) PeriodRecords[i].ReplaceContent(serializedRecords[i]);
    for (size_t i = 0; i < partCount; i++)
        PeriodDataInOtherRecords[i].ReplaceContent(serializedRecords[recordCount + i]);
}

EventSchedule EventDefinition::GetSchedule() const {
    if (GetCalendarSchedule) return GetCalendarSchedule();
    return EventSchedule::FromRemoteConfig(Announcement->Start.Name, Announcement->End.Name, Announcement->GraceDays);
}

const std::vector<EventDefinition>& EventDefinition::GetAll() {
    static const std::vector<EventDefinition> definitions = {
        DefineBattleFood(), DefineChristmas(), DefineHalloween(), DefineDailyBoss(),  DefineTitan(),
        DefineNewHero(),    DefineBingo(),     DefineWheel(),     DefineBattlePass(), DefineHeroPass()};
    return definitions;
}

const EventDefinition& EventDefinition::Get(GameEvent event) {
    return *std::ranges::find(GetAll(), event, &EventDefinition::Id);
}

const EventDefinition* EventDefinition::FindByToken(LootType tokenType) {
    auto found = std::ranges::find_if(GetAll(), [tokenType](const EventDefinition& event) {
        return event.AddToken && event.Token.Type == tokenType;
    });
    return found == GetAll().end() ? nullptr : &*found;
}
