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
template <class Record, class Rows>
void GrantMissionRewards(Record& record, const Rows& rows) {
    std::vector<LootData> rewards;
    for (auto& row : rows) {
        auto* mission = record.GetMission(row.Id);
        if (!mission) continue;
        while (HasUnclaimedReward(*mission, row)) {
            rewards.push_back(row.Rewards[mission->Claim]);
            mission->Claim++;
        }
    }
    Utils::GrantUnclaimedRewards(rewards);
}

// Posts the events for a package that was bought in the pizza, bingo or wheel event.
void PostPackageBought(int packageId) {
    On::BuyPackageSuccess.Post(packageId);
    On::OnChangePizza.Post();
}

void RecordPizzaPackage(int packageId) {
    Save::BattleFood.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantPizzaRewards() {
    if (EventPeriods::IsEventOpenToPlayer(GameEvent::BattleFood))
        GrantMissionRewards(Save::BattleFood, Base::PizzaMissonTable);
    Save::BattleFood.CheckCanGet();
    // Members who play without ads receive the premium rewards. Other players have to watch an ad for each premium
    // reward.
    const bool hasPremium = WasAdFreeMemberAt(Save::BattleFood.EndTime);
    GrantPassRewards(Save::BattleFood, Base::MissionBattleFood, Save::BattleFood.CanGet, hasPremium);
}

EventDefinition DefineBattleFood() {
    return {
        .Id = GameEvent::BattleFood,
        .Announcement = {{.Start = {.Name = "Time_start_pizza_mode", .Default = "2023-09-15 00:00"},
                          .End = {.Name = "Time_end_pizza_mode", .Default = "2023-10-25 06:00"},
                          .GraceDays = 1}},
        .ActionCounters = CreateCommonActionCounters(Save::BattleFood, &BattleFoodSave::StackMission),
        .Token = LootData(LootType::Pizza),
        .AddToken = [](int count) { Save::BattleFood.IncreasePizza(count); },
        .GetTokenCount = [] { return Save::BattleFood.NewPizzaAmount; },
        .Packages = {.Rows = &Base::PizzaPackageTable, .Source = "Pizza Package", .RecordPurchase = RecordPizzaPackage},
        .PeriodRecords = {RECORD(BattleFoodSave, BattleFood, "BattleFood", "BattleFood")},
        .PersistentRecords = {RECORD(TicketPizzaCollectionSave, TicketPizza, "BonusPizzaTicket", "PizzaTicketBonus")},
        .GrantReachedRewards = GrantPizzaRewards,
        .ResetPeriodData = [] { Save::BattleFood.Reset(); },
        .RepairEventRecords = [] { Save::BattleFood.Fix(); },
        .GetEndTime = []() -> DateTime& { return Save::BattleFood.EndTime; }};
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
    using Mission = ChristmasMissionType;
    return {.Id = GameEvent::Christmas,
            .GetCalendarSchedule = EventSchedule::GetChristmasSchedule,
            .ActionCounters = CreateActionCounters(Save::Christmas, &ChristmasSave::StackMission,
                                                   {{PlayerAction::OpenChest, Mission::OpenChest},
                                                    {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                                    {PlayerAction::PlayPvp, Mission::PlayPvp}}),
            .Token = LootData(LootType::ChristmasBox),
            .AddToken = [](int count) { Save::Christmas.AddGiftBox(count); },
            .GetTokenCount = [] { return Save::Christmas.GiftBox; },
            .Packages = {.Rows = &Base::ChristmasExchange,
                         .Source = "Christmas Exchange",
                         .RecordPurchase = RecordChristmasPackage,
                         .CountsForPurchaseEvent = false},
            .PassName = "EventMode/event_1",
            .UnlockPass = [] { return Save::Christmas.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::Christmas.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(ChristmasSave, Christmas, "Christmas", "Christmas")},
            .GrantReachedRewards = GrantChristmasRewards,
            .ResetPeriodData = [] { Save::Christmas.Reset(); },
            .RepairEventRecords = [] { Save::Christmas.Fix(); },
            .GetEndTime = []() -> DateTime& { return Save::Christmas.EndTime; }};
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
            .AddToken = [](int count) { Save::Halloween.AddPumpkin(count); },
            .GetTokenCount = [] { return Save::Halloween.NewPumpkin; },
            .Packages = {.Rows = &Base::HalloweenPackageTable,
                         .Source = "Halloween Exchange",
                         .RecordPurchase = RecordHalloweenPackage},
            .PassName = "EventMode/event_2",
            .UnlockPass = [] { return Save::Halloween.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::Halloween.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(HalloweenSave, Halloween, "Halloween", "Halloween")},
            .PersistentRecords = {RECORD(BonusTicketHalloweenCollectionSave, BonusTicketHalloween,
                                         "BonusHalloweenTicket", "BonusHalloweenTicket")},
            .GrantReachedRewards = GrantHalloweenRewards,
            .ResetPeriodData = [] { Save::Halloween.Reset(); },
            .RepairEventRecords = [] { Save::Halloween.Fix(); },
            .GetEndTime = []() -> DateTime& { return Save::Halloween.EndTime; }};
}

void RecordDailyBossPackage(int packageId) {
    Save::DailyBoss.BuyExchange(packageId);
    On::DailyBossBuyExchangeSuccess.Post(packageId);
}

EventDefinition DefineDailyBoss() {
    using Mission = DailyBossMissionType;
    return {.Id = GameEvent::DailyBoss,
            .ActionCounters = CreateActionCounters(Save::DailyBoss, &DailyBossSave::StackMission,
                                                   {{PlayerAction::OpenChest, Mission::OpenChest},
                                                    {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                                    {PlayerAction::PlayBattle, Mission::PlayBattle},
                                                    {PlayerAction::PlayPvp, Mission::PlayPvp},
                                                    {PlayerAction::PlayDailyBoss, Mission::PlayDailyBoss},
                                                    {PlayerAction::DefeatEnemy, Mission::DefeatEnemy}}),
            .Token = LootData(LootType::DailyBoss),
            .AddToken = [](int count) { Save::DailyBoss.AddBossKilled(count); },
            .GetTokenCount = [] { return Save::DailyBoss.NumberBossKilled; },
            .Packages = {.Rows = &Base::DailyBossExchange,
                         .Source = "DailyBoss Exchange",
                         .RecordPurchase = RecordDailyBossPackage},
            .PassName = "EventMode/event_3",
            .UnlockPass = [] { return Save::DailyBoss.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::DailyBoss.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(DailyBossSave, DailyBoss, "DailyBoss", "DailyBoss")},
            .PersistentRecords = {RECORD(BossHunterTicketCollectionSave, BossHunterTicket, "BonusBossHunterTicket",
                                         "BossTicketBonus")}};
}

void RecordTitanPackage(int packageId) {
    Save::Titan.BuyExchange(packageId);
    On::TitanBuyExchangeSuccess.Post(packageId);
    On::TitanChangeMedal.Post();
}

EventDefinition DefineTitan() {
    using Mission = TitanMissionType;
    return {
        .Id = GameEvent::Titan,
        .ActionCounters = CreateActionCounters(Save::Titan, &TitanSave::CompleteMission,
                                               {{PlayerAction::PlayTitan, Mission::PlayTitan},
                                                {PlayerAction::KillTitan, Mission::KillTitanByPlayer},
                                                {PlayerAction::DieToTitan, Mission::KillPlayerByTitan},
                                                {PlayerAction::BecomeTitan, Mission::BecomeTitan},
                                                {PlayerAction::WinTitanBattle, Mission::TopOne}}),
        .Token = LootData(LootType::MedalTitan),
        .AddToken = [](int count) { Save::Titan.AddMedals(count); },
        .GetTokenCount = [] { return Save::Titan.Medal; },
        .Packages = {.Rows = &Base::TitanExchange, .Source = "Titan Exchange", .RecordPurchase = RecordTitanPackage},
        .PeriodRecords = {RECORD(TitanSave, Titan, "Titan", "Titan")},
        .PersistentRecords = {RECORD(TicketTitanCollectionSave, TicketTitan, "BonusTitanTicket", "TitanTicketBonus")}};
}

void RecordNewHeroPackage(int packageId) {
    Save::NewHeroMode.heroModeSave.BuyExchangeItem(packageId);
    On::NewHeroModeBuyExchangeSuccess.Post(packageId);
    On::NewHeroModeChangeMedal.Post();
}

// Grants the reached rewards of the new-hero event. The hero among them is the one with the most draws. This hero can
// differ from the hero in the current dates if the remote configuration has changed since the draws.
void GrantNewHeroRewards() {
    if (!EventPeriods::IsEventOpenToPlayer(GameEvent::NewHero)) return;
    const DateTime periodStart = EventPeriods::GetOpenPeriod(GameEvent::NewHero).Start;
    const std::optional<int> mostDrawnHero = Save::SBanner.FindMostDrawnHero(periodStart);
    Base::SetBannerHero(mostDrawnHero.value_or(Save::RemoteConfig.GetBannerHeroAt(periodStart)));
    Utils::GrantUnclaimedRewards(Save::NewHeroMode.heroModeSave.ClaimReachedMissionTargets());
}

void ResetNewHeroPeriod() {
    Save::NewHeroMode.Reset();
    Save::SBanner.ResetDrawCounts();
}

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
            .AddToken = [](int count) { Save::NewHeroMode.IncreaseMedal(count); },
            .GetTokenCount = [] { return Save::NewHeroMode.heroModeSave.Medal; },
            .Packages = {.Rows = &Base::NewHeroModeExchange,
                         .Source = "New Hero Exchange",
                         .RecordPurchase = RecordNewHeroPackage},
            // Includes the record of the banner, because it counts the draws in the event period.
            .PeriodRecords = {RECORD(NewHeroModeSave, NewHeroMode, "NewHeroModeSave", "HeroMode"),
                              RECORD(SBannersSave, SBanner, "SBanner", "SBanner")},
            .PersistentRecords = {RECORD(TicketNewHeroCollectionSave, TicketNewHero, "BonusNewHeroTicket",
                                         "NewHeroTicketBonus")},
            .GrantReachedRewards = GrantNewHeroRewards,
            .ResetPeriodData = ResetNewHeroPeriod,
            .RepairEventRecords = [] { Save::NewHeroMode.Fix(); },
            .GetEndTime = []() -> DateTime& { return Save::NewHeroMode.EndTime; }};
}

uint64_t& GetBingoTickets() { return Save::User.Currency[CurrencyType::BingoTicket]; }

void RecordBingoPackage(int packageId) {
    Save::PackageBingoSave.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantBingoRewards() {
    GrantMissionRewards(Save::MissionBingoSave, Base::BingoMissionTable);
    Save::Bingo.GrantUnclaimedMilestoneRewards();
}

EventDefinition DefineBingo() {
    return {
        .Id = GameEvent::Bingo,
        .Announcement = {{.Start = {.Name = "time_start_bingo_event", .Default = "2023-09-20 00:00"},
                          .End = {.Name = "time_end_bingo_event", .Default = "2023-10-25 06:00"}}},
        .ActionCounters = CreateCommonActionCounters(Save::MissionBingoSave, &MissionBingoSave::StackMission),
        .Token = LootData(CurrencyData{.Type = CurrencyType::BingoTicket}),
        .AddToken = [](int count) { GetBingoTickets() += count; },
        .GetTokenCount = [] { return int(GetBingoTickets()); },
        .Packages = {.Rows = &Base::BingoPackageTable, .Source = "Bingo Package", .RecordPurchase = RecordBingoPackage},
        .PeriodRecords = {RECORD(BingoSave, Bingo, "Bingo", "Bingo"),
                          RECORD(MissionBingoSave, MissionBingoSave, "BingoMission", "BingoMission"),
                          RECORD(PackageBingoSave, PackageBingoSave, "PackageBingo", "PackageBingo")},
        .GrantReachedRewards = GrantBingoRewards,
        .ResetPeriodData = [] { Save::Bingo.Reset(); },
        .RepairEventRecords = [] { Save::Bingo.Fix(); }};
}

void RecordWheelPackage(int packageId) {
    Save::WheelOfFortunePackageSave.BuyPackage(packageId);
    PostPackageBought(packageId);
    On::OnChangeCoinFortune.Post();
}

void GrantWheelRewards() { GrantMissionRewards(Save::WheelOfFortuneMissionSave, Base::WheelOfFortuneMissionTable); }

EventDefinition DefineWheel() {
    return {.Id = GameEvent::Wheel,
            .Announcement = {{.Start = {.Name = "time_start_wheel_event", .Default = "2023-09-20 00:00"},
                              .End = {.Name = "time_end_wheel_event", .Default = "2023-10-25 06:00"}}},
            .ActionCounters =
                CreateCommonActionCounters(Save::WheelOfFortuneMissionSave, &WheelOfFortuneMissionSave::StackMission),
            .Token = LootData(WheelOfFortuneCoin),
            .AddToken = [](int count) { Save::WheelOfFortuneSave.PlusCoinWheel(count); },
            .GetTokenCount = [] { return Save::WheelOfFortuneSave.CoinWheelOfFortune; },
            .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                         .Source = "Wheel Package",
                         .RecordPurchase = RecordWheelPackage},
            .PeriodRecords = {RECORD(WheelOfFortuneSave, WheelOfFortuneSave, "WheelOfFortuneEvent", "WheelOfFortune"),
                              RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave, "WheelOfFortuneMission",
                                     "WheelOfFortuneMission"),
                              RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, "PackageWheel",
                                     "WheelOfFortunePackage")},
            .PersistentRecords = {RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave,
                                         "BonusCoinWheel", "WheelOfFortuneBonusCoinCollection")},
            .GrantReachedRewards = GrantWheelRewards,
            .ResetPeriodData = [] { Save::WheelOfFortuneSave.ResetEvent(); },
            .RepairEventRecords = [] { Save::WheelOfFortuneSave.Fix(); }};
}

bool UnlockBattlePass() {
    const bool isOfferOwned = Save::Offer.CheckOfferIsOwn(OfferType::BattlePass);
    if (!isOfferOwned) Save::Offer.RecordPurchase(OfferType::BattlePass);
    const bool isNewlyUnlocked = Save::BattlePassVaruziv.BuyPremium();
    On::BuyOffer.Post(OfferType::BattlePass);
    return isNewlyUnlocked;
}

OfferSave* FindBattlePassOffer() { return FindValue(Save::Offer.Dictionary, OfferType::BattlePass); }

Value WriteBattlePassPurchases() {
    const OfferSave* offer = FindBattlePassOffer();
    return offer ? MakeValue(offer->Buy) : Value();
}

void ReadBattlePassPurchases(const Value& storedPurchases) {
    OfferSave* offer = FindBattlePassOffer();
    if (!offer) return;
    ReadValue(storedPurchases, offer->Buy);
    SanitizeLoadedData(offer->Buy);
}

EventDefinition DefineBattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Announcement = {{.Start = {.Name = "Time_Start_Banner_Varuziv", .Default = "2023-11-07 06:00"},
                              .End = {.Name = "Time_End_Banner_Varuziv", .Default = "2023-11-07 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy,
                                [](int64_t kills) { Save::BattlePassVaruziv.AddEnemy(int(kills)); }}},
            .PassName = "BattlePass/Varuziv",
            .UnlockPass = UnlockBattlePass,
            .PeriodRecords = {RECORD(BattlePassSave, BattlePassVaruziv, "BattlePass", "BattlePass")},
            .PeriodRecordParts = {{.Write = WriteBattlePassPurchases, .Read = ReadBattlePassPurchases}},
            .GrantReachedRewards = [] { GrantPassRewards(Save::BattlePassVaruziv, Base::BattlePass); },
            .ResetPeriodData = [] { Save::BattlePassVaruziv.Reset(); }};
}

BattlePassCharacterSave& GetHeroPass() { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo); }

bool UnlockHeroPass() {
    const bool isNewlyUnlocked = GetHeroPass().BuyPremiumSuccess();
    On::BuyBattlePassCharacter.Post(HeroType::Gojo);
    return isNewlyUnlocked;
}

void ReadHeroPass(const Value& storedPass) {
    BattlePassCharacterSave pass;
    ReadValue(storedPass, pass);
    SanitizeLoadedData(pass);
    GetHeroPass() = pass;
}

EventDefinition DefineHeroPass() {
    return {.Id = GameEvent::HeroPass,
            .Announcement = {{.Start = {.Name = "Time_Start_Banner_Rovaza", .Default = "2023-11-07 06:00"},
                              .End = {.Name = "Time_End_Banner_Rovaza", .Default = "2023-12-06 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { GetHeroPass().AddEnemy(int(kills)); }}},
            .PassName = "BattlePass/Rovaza",
            .UnlockPass = UnlockHeroPass,
            .PeriodRecordParts = {{.Write = [] { return MakeValue(GetHeroPass()); }, .Read = ReadHeroPass}},
            .PersistentRecords = {RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave,
                                         "BattlePassCharacter", "BattlePassCharacterCollection")},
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

int EventDefinition::RemoveAllTokens() const {
    const int tokenCount = GetTokenCount ? GetTokenCount() : 0;
    AddTokens(-tokenCount);
    return tokenCount;
}

void EventDefinition::AddTokens(int count) const {
    if (count != 0) AddToken(count);
}

Value EventDefinition::SerializePeriodRecords() const {
    Value::List contents;
    for (const StoredRecord& record : PeriodRecords) contents.push_back(record.Write());
    for (const RecordPart& part : PeriodRecordParts) contents.push_back(part.Write());
    return contents;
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
