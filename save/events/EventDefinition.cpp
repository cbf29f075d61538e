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
uint64_t& GetBingoTickets() { return Save::User.Currency[CurrencyType::BingoTicket]; }
BattlePassCharacterSave& GetHeroPass() { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo); }

RecordPart GetHeroPassPart() {
    return {.Write = [] { return MakeValue(GetHeroPass()); },
            .Read =
                [](const Value& stored) {
                    BattlePassCharacterSave pass;
                    ReadValue(stored, pass);
                    SanitizeLoadedData(pass);
                    GetHeroPass() = pass;
                }};
}

// Returns the part of the player's offers that belongs to the battle pass: the number of its purchases.
RecordPart GetBattlePassPurchasesPart() {
    auto findOffer = [] { return FindValue(Save::Offer.Dictionary, OfferType::BattlePass); };
    return {.Write = [findOffer] { return findOffer() ? MakeValue(findOffer()->Buy) : Value(); },
            .Read =
                [findOffer](const Value& stored) {
                    if (!findOffer()) return;
                    ReadValue(stored, findOffer()->Buy);
                    SanitizeLoadedData(findOffer()->Buy);
                }};
}

// Returns a function that adds to the progress of all missions of the given kind.
template <class Record, class Holder, class Kind, class Amount>
std::function<void(int64_t)> CreateMissionCounter(Record& record, void (Holder::*count)(Kind, Amount),
                                                  std::type_identity_t<Kind> kind) {
    return [&record, count, kind](int64_t amount) { (record.*count)(kind, Amount(amount)); };
}

// Returns the counters for missions of the pizza, bingo and wheel events.
template <class Record, class Holder, NamedEnum Kind>
std::map<PlayerAction, std::function<void(int64_t)>> GetCommonActionCounters(Record& record,
                                                                             void (Holder::*count)(Kind, int)) {
    return {{PlayerAction::Login, CreateMissionCounter(record, count, Kind::Login)},
            {PlayerAction::DefeatEnemy, CreateMissionCounter(record, count, Kind::KillEnemy)},
            {PlayerAction::PlayBattle, CreateMissionCounter(record, count, Kind::StartBattle)},
            {PlayerAction::OpenChest, CreateMissionCounter(record, count, Kind::GachaChest)}};
}

// Posts the events for a package that was bought in the pizza, bingo or wheel event.
void PostPackageBought(int package) {
    On::BuyPackageSuccess.Post(package);
    On::OnChangePizza.Post();
}

// Grants the unclaimed rewards of a pass up to the step `reached`. Includes premium rewards if `hasPremium` is true.
template <class Pass, class Steps>
void GrantPassRewards(Pass& pass, const Steps& steps, int reached, bool hasPremium) {
    std::vector<LootData> rewards;
    auto addRewards = [&](int& received, const std::vector<LootData> PassStepEntity::*track) {
        while (received < reached) {
            received++;
            const std::vector<LootData>& stepRewards = steps[received].*track;
            rewards.insert(rewards.end(), stepRewards.begin(), stepRewards.end());
        }
    };
    addRewards(pass.ReceivedFree, &PassStepEntity::Free);
    if (hasPremium) addRewards(pass.ReceivedPremium, &PassStepEntity::Premium);
    Utils::GrantUnclaimedRewards(rewards);
}

void GrantPassRewards(BattlePassProgress& pass, const CountedPassTable& steps) {
    GrantPassRewards(pass, steps, FindLastReachedStep(steps, pass.Enemy), pass.BoughtPremium);
}

// Grants the unclaimed rewards of all reached mission targets.
template <class Record, class Rows>
void GrantMissionRewards(Record& record, const Rows& rows) {
    std::vector<LootData> rewards;
    for (auto& row : rows) {
        auto* mission = record.GetMission(row.Id);
        while (mission && mission->Claim < int(row.Targets.size()) && row.Targets[mission->Claim] <= mission->Value)
            rewards.push_back(row.Rewards[mission->Claim++]);
    }
    Utils::GrantUnclaimedRewards(rewards);
}

EventDefinition DefineBattleFood() {
    BattleFoodSave& save = Save::BattleFood;
    return {
        .Id = GameEvent::BattleFood,
        .Announcement = {{.Start = {"Time_start_pizza_mode", "2023-09-15 00:00"},
                          .End = {"Time_end_pizza_mode", "2023-10-25 06:00"},
                          .GraceDays = 1}},
        .ActionCounters = GetCommonActionCounters(save, &BattleFoodSave::StackMission),
        .Token = LootData(LootType::Pizza),
        .AddToken = [](int amount) { save.IncreasePizza(amount); },
        .GetTokenCount = [] { return save.NewPizzaAmount; },
        .Packages = {.Rows = &Base::PizzaPackageTable,
                     .Source = "Pizza Package",
                     .RecordPurchase =
                         [](int id) {
                             save.BuyPackage(id);
                             PostPackageBought(id);
                         }},
        .PeriodRecords = {RECORD(BattleFoodSave, BattleFood, "BattleFood", "BattleFood")},
        .PersistentRecords = {RECORD(TicketPizzaCollectionSave, TicketPizza, "BonusPizzaTicket", "PizzaTicketBonus")},
        .GrantReachedRewards =
            [] {
                if (EventPeriods::IsEventOpenToPlayer(GameEvent::BattleFood))
                    GrantMissionRewards(save, Base::PizzaMissonTable);
                save.CheckCanGet();
                // Members who play without ads receive the premium rewards. Other players have to watch an ad for
                // each premium reward.
                const bool hasPremium = WasAdFreeMemberAt(save.EndTime);
                GrantPassRewards(save, Base::MissionBattleFood, save.CanGet, hasPremium);
            },
        .ResetPeriodData = [] { save.Reset(); },
        .RepairEventRecords = [] { save.Fix(); },
        .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition DefineChristmas() {
    ChristmasSave& save = Save::Christmas;
    auto countMission = &ChristmasSave::StackMission;
    return {.Id = GameEvent::Christmas,
            .GetCalendarSchedule = EventSchedule::GetChristmasSchedule,
            .ActionCounters = {{PlayerAction::OpenChest,
                                CreateMissionCounter(save, countMission, ChristmasMissionType::OpenChest)},
                               {PlayerAction::UpgradeEquipment,
                                CreateMissionCounter(save, countMission, ChristmasMissionType::UpgradeEquipment)},
                               {PlayerAction::PlayPvp,
                                CreateMissionCounter(save, countMission, ChristmasMissionType::PlayPvp)}},
            .Token = LootData(LootType::ChristmasBox),
            .AddToken = [](int amount) { save.AddGiftBox(amount); },
            .GetTokenCount = [] { return save.GiftBox; },
            .Packages = {.Rows = &Base::ChristmasExchange,
                         .Source = "Christmas Exchange",
                         .RecordPurchase =
                             [](int id) {
                                 save.BuyExchange(id);
                                 On::BuyChristmasExchangeSuccess.Post(id);
                             },
                         .CountsForPurchaseEvent = false},
            .PassName = "EventMode/event_1",
            .UnlockPass = [] { return save.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { save.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(ChristmasSave, Christmas, "Christmas", "Christmas")},
            .GrantReachedRewards =
                [] {
                    save.CheckCanGet(Tuning().Christmas_GiftBoxPass);
                    GrantPassRewards(save, Base::ChristmasPass, save.CanGet, save.BoughtPremium);
                },
            .ResetPeriodData = [] { save.Reset(); },
            .RepairEventRecords = [] { save.Fix(); },
            .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition DefineHalloween() {
    HalloweenSave& save = Save::Halloween;
    auto countMission = &HalloweenSave::StackMission;
    return {
        .Id = GameEvent::Halloween,
        .Announcement = {{.Start = {"Time_start_halloween_event", "2023-09-20 00:00"},
                          .End = {"Time_end_halloween_event", "2023-10-25 06:00"},
                          .GraceDays = 1}},
        .ActionCounters =
            {{PlayerAction::OpenChest, CreateMissionCounter(save, countMission, HalloweenMissionType::OpenChest)},
             {PlayerAction::UpgradeEquipment,
              CreateMissionCounter(save, countMission, HalloweenMissionType::UpgradeEquipment)},
             {PlayerAction::PlayBattle, CreateMissionCounter(save, countMission, HalloweenMissionType::PlayBattle)},
             {PlayerAction::PlayPvp, CreateMissionCounter(save, countMission, HalloweenMissionType::PlayPvp)},
             {PlayerAction::DefeatEnemy, CreateMissionCounter(save, countMission, HalloweenMissionType::DefeatEnemy)}},
        .Token = LootData(LootType::Pumpkin),
        .AddToken = [](int amount) { save.AddPumpkin(amount); },
        .GetTokenCount = [] { return save.NewPumpkin; },
        .Packages = {.Rows = &Base::HalloweenPackageTable,
                     .Source = "Halloween Exchange",
                     .RecordPurchase =
                         [](int id) {
                             save.BuyExchange(id);
                             On::BuyHalloweenExchangeSuccess.Post(id);
                         }},
        .PassName = "EventMode/event_2",
        .UnlockPass = [] { return save.BuyPremium(); },
        .GrantUnclaimedMissionRewards = [] { save.GrantUnclaimedMissionRewards(); },
        .PeriodRecords = {RECORD(HalloweenSave, Halloween, "Halloween", "Halloween")},
        .PersistentRecords = {RECORD(BonusTicketHalloweenCollectionSave, BonusTicketHalloween, "BonusHalloweenTicket",
                                     "BonusHalloweenTicket")},
        .GrantReachedRewards =
            [] {
                save.CheckCanGet(Tuning().PumpkinHaloweenPass);
                GrantPassRewards(save, Base::HalloweenPass, save.CanGet, save.BoughtPremium);
            },
        .ResetPeriodData = [] { save.Reset(); },
        .RepairEventRecords = [] { save.Fix(); },
        .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition DefineDailyBoss() {
    DailyBossSave& save = Save::DailyBoss;
    auto countMission = &DailyBossSave::StackMission;
    return {
        .Id = GameEvent::DailyBoss,
        .ActionCounters =
            {{PlayerAction::OpenChest, CreateMissionCounter(save, countMission, DailyBossMissionType::OpenChest)},
             {PlayerAction::UpgradeEquipment,
              CreateMissionCounter(save, countMission, DailyBossMissionType::UpgradeEquipment)},
             {PlayerAction::PlayBattle, CreateMissionCounter(save, countMission, DailyBossMissionType::PlayBattle)},
             {PlayerAction::PlayPvp, CreateMissionCounter(save, countMission, DailyBossMissionType::PlayPvp)},
             {PlayerAction::PlayDailyBoss,
              CreateMissionCounter(save, countMission, DailyBossMissionType::PlayDailyBoss)},
             {PlayerAction::DefeatEnemy, CreateMissionCounter(save, countMission, DailyBossMissionType::DefeatEnemy)}},
        .Token = LootData(LootType::DailyBoss),
        .AddToken = [](int amount) { save.AddBossKilled(amount); },
        .GetTokenCount = [] { return save.NumberBossKilled; },
        .Packages = {.Rows = &Base::DailyBossExchange,
                     .Source = "DailyBoss Exchange",
                     .RecordPurchase =
                         [](int id) {
                             save.BuyExchange(id);
                             On::DailyBossBuyExchangeSuccess.Post(id);
                         }},
        .PassName = "EventMode/event_3",
        .UnlockPass = [] { return save.BuyPremium(); },
        .GrantUnclaimedMissionRewards = [] { save.GrantUnclaimedMissionRewards(); },
        .PeriodRecords = {RECORD(DailyBossSave, DailyBoss, "DailyBoss", "DailyBoss")},
        .PersistentRecords = {RECORD(BossHunterTicketCollectionSave, BossHunterTicket, "BonusBossHunterTicket",
                                     "BossTicketBonus")},
    };
}

EventDefinition DefineTitan() {
    TitanSave& save = Save::Titan;
    auto countMission = &TitanSave::CompleteMission;
    return {
        .Id = GameEvent::Titan,
        .ActionCounters =
            {{PlayerAction::PlayTitan, CreateMissionCounter(save, countMission, TitanMissionType::PlayTitan)},
             {PlayerAction::KillTitan, CreateMissionCounter(save, countMission, TitanMissionType::KillTitanByPlayer)},
             {PlayerAction::DieToTitan, CreateMissionCounter(save, countMission, TitanMissionType::KillPlayerByTitan)},
             {PlayerAction::BecomeTitan, CreateMissionCounter(save, countMission, TitanMissionType::BecomeTitan)},
             {PlayerAction::WinTitanBattle, CreateMissionCounter(save, countMission, TitanMissionType::TopOne)}},
        .Token = LootData(LootType::MedalTitan),
        .AddToken = [](int amount) { save.AddMedals(amount); },
        .GetTokenCount = [] { return save.Medal; },
        .Packages = {.Rows = &Base::TitanExchange,
                     .Source = "Titan Exchange",
                     .RecordPurchase =
                         [](int id) {
                             save.BuyExchange(id);
                             On::TitanBuyExchangeSuccess.Post(id);
                             On::TitanChangeMedal.Post();
                         }},
        .PeriodRecords = {RECORD(TitanSave, Titan, "Titan", "Titan")},
        .PersistentRecords = {RECORD(TicketTitanCollectionSave, TicketTitan, "BonusTitanTicket", "TitanTicketBonus")},
    };
}

EventDefinition DefineNewHero() {
    NewHeroModeSave& save = Save::NewHeroMode;
    auto countMission = &NewHeroModeSave::AddMission;
    return {
        .Id = GameEvent::NewHero,
        .GetCalendarSchedule = EventSchedule::GetNewHeroSchedule,
        .ActionCounters =
            {{PlayerAction::OpenChest, CreateMissionCounter(save, countMission, NewHeroModeMissionType::OpenChest)},
             {PlayerAction::OpenBanner, CreateMissionCounter(save, countMission, NewHeroModeMissionType::OpenSChest)},
             {PlayerAction::UpgradeEquipment,
              CreateMissionCounter(save, countMission, NewHeroModeMissionType::UpgradeEquipment)},
             {PlayerAction::PlayBattle, CreateMissionCounter(save, countMission, NewHeroModeMissionType::PlayBattle)},
             {PlayerAction::PlayPvp, CreateMissionCounter(save, countMission, NewHeroModeMissionType::PlayPvp)},
             {PlayerAction::DefeatEnemy, CreateMissionCounter(save, countMission, NewHeroModeMissionType::DefeatEnemy)},
             {PlayerAction::SpendDiamonds,
              CreateMissionCounter(save, countMission, NewHeroModeMissionType::ConsumeDiamond)},
             {PlayerAction::SpendCoins, CreateMissionCounter(save, countMission, NewHeroModeMissionType::ConsumeCoin)}},
        .Token = LootData(LootType::MedalHeroMode),
        .AddToken = [](int amount) { save.IncreaseMedal(amount); },
        .GetTokenCount = [] { return save.heroModeSave.Medal; },
        .Packages = {.Rows = &Base::NewHeroModeExchange,
                     .Source = "New Hero Exchange",
                     .RecordPurchase =
                         [](int id) {
                             save.heroModeSave.BuyExchangeItem(id);
                             On::NewHeroModeBuyExchangeSuccess.Post(id);
                             On::NewHeroModeChangeMedal.Post();
                         }},
        // Includes the record of the banner, because it counts the draws in the event period.
        .PeriodRecords = {RECORD(NewHeroModeSave, NewHeroMode, "NewHeroModeSave", "HeroMode"),
                          RECORD(SBannersSave, SBanner, "SBanner", "SBanner")},
        .PersistentRecords = {RECORD(TicketNewHeroCollectionSave, TicketNewHero, "BonusNewHeroTicket",
                                     "NewHeroTicketBonus")},
        .GrantReachedRewards =
            [] {
                if (!EventPeriods::IsEventOpenToPlayer(GameEvent::NewHero)) return;
                // Grants the hero with the most draws. This can differ from the hero in the current dates if the remote
                // configuration has changed since the draws.
                const DateTime periodStart = EventPeriods::GetOpenPeriod(GameEvent::NewHero).Start;
                const std::optional<int> drawnHero = Save::SBanner.FindMostDrawnHero(periodStart);
                Base::SetBannerHero(drawnHero.value_or(Save::RemoteConfig.GetBannerHeroAt(periodStart)));
                Utils::GrantUnclaimedRewards(save.heroModeSave.ClaimReachedMissionTargets());
            },
        .ResetPeriodData =
            [] {
                save.Reset();
                Save::SBanner.ResetDrawCounts();
            },
        .RepairEventRecords = [] { save.Fix(); },
        .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition DefineBingo() {
    return {.Id = GameEvent::Bingo,
            .Announcement = {{.Start = {"time_start_bingo_event", "2023-09-20 00:00"},
                              .End = {"time_end_bingo_event", "2023-10-25 06:00"}}},
            .ActionCounters = GetCommonActionCounters(Save::MissionBingoSave, &MissionBingoSave::StackMission),
            .Token = LootData(CurrencyType::BingoTicket, 0),
            .AddToken = [](int amount) { GetBingoTickets() += amount; },
            .GetTokenCount = [] { return int(GetBingoTickets()); },
            .Packages = {.Rows = &Base::BingoPackageTable,
                         .Source = "Bingo Package",
                         .RecordPurchase =
                             [](int id) {
                                 Save::PackageBingoSave.BuyPackage(id);
                                 PostPackageBought(id);
                             }},
            .PeriodRecords = {RECORD(BingoSave, Bingo, "Bingo", "Bingo"),
                              RECORD(MissionBingoSave, MissionBingoSave, "BingoMission", "BingoMission"),
                              RECORD(PackageBingoSave, PackageBingoSave, "PackageBingo", "PackageBingo")},
            .GrantReachedRewards =
                [] {
                    GrantMissionRewards(Save::MissionBingoSave, Base::BingoMissionTable);
                    Save::Bingo.GrantUnclaimedMilestoneRewards();
                },
            .ResetPeriodData = [] { Save::Bingo.Reset(); },
            .RepairEventRecords = [] { Save::Bingo.Fix(); }};
}

EventDefinition DefineWheel() {
    auto& missions = Save::WheelOfFortuneMissionSave;
    return {.Id = GameEvent::Wheel,
            .Announcement = {{.Start = {"time_start_wheel_event", "2023-09-20 00:00"},
                              .End = {"time_end_wheel_event", "2023-10-25 06:00"}}},
            .ActionCounters = GetCommonActionCounters(missions, &WheelOfFortuneMissionSave::StackMission),
            .Token = LootData(WheelOfFortuneCoin),
            .AddToken = [](int amount) { Save::WheelOfFortuneSave.PlusCoinWheel(amount); },
            .GetTokenCount = [] { return Save::WheelOfFortuneSave.CoinWheelOfFortune; },
            .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                         .Source = "Wheel Package",
                         .RecordPurchase =
                             [](int id) {
                                 Save::WheelOfFortunePackageSave.BuyPackage(id);
                                 PostPackageBought(id);
                                 On::OnChangeCoinFortune.Post();
                             }},
            .PeriodRecords = {RECORD(WheelOfFortuneSave, WheelOfFortuneSave, "WheelOfFortuneEvent", "WheelOfFortune"),
                              RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave, "WheelOfFortuneMission",
                                     "WheelOfFortuneMission"),
                              RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, "PackageWheel",
                                     "WheelOfFortunePackage")},
            .PersistentRecords = {RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave,
                                         "BonusCoinWheel", "WheelOfFortuneBonusCoinCollection")},
            .GrantReachedRewards = [] { GrantMissionRewards(missions, Base::WheelOfFortuneMissionTable); },
            .ResetPeriodData = [] { Save::WheelOfFortuneSave.ResetEvent(); },
            .RepairEventRecords = [] { Save::WheelOfFortuneSave.Fix(); }};
}

EventDefinition DefineBattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Announcement = {{.Start = {"Time_Start_Banner_Varuziv", "2023-11-07 06:00"},
                              .End = {"Time_End_Banner_Varuziv", "2023-11-07 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy,
                                [](int64_t kills) { Save::BattlePassVaruziv.AddEnemy(int(kills)); }}},
            .PassName = "BattlePass/Varuziv",
            .UnlockPass =
                [] {
                    if (!Save::Offer.CheckOfferIsOwn(OfferType::BattlePass))
                        Save::Offer.RecordPurchase(OfferType::BattlePass);
                    const bool isNew = Save::BattlePassVaruziv.BuyPremium();
                    On::BuyOffer.Post(OfferType::BattlePass);
                    return isNew;
                },
            .PeriodRecords = {RECORD(BattlePassSave, BattlePassVaruziv, "BattlePass", "BattlePass")},
            .PeriodRecordParts = {GetBattlePassPurchasesPart()},
            .GrantReachedRewards = [] { GrantPassRewards(Save::BattlePassVaruziv, Base::BattlePass); },
            .ResetPeriodData = [] { Save::BattlePassVaruziv.Reset(); },
            .RepairEventRecords = [] {}};
}

EventDefinition DefineHeroPass() {
    return {.Id = GameEvent::HeroPass,
            .Announcement = {{.Start = {"Time_Start_Banner_Rovaza", "2023-11-07 06:00"},
                              .End = {"Time_End_Banner_Rovaza", "2023-12-06 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { GetHeroPass().AddEnemy(int(kills)); }}},
            .PassName = "BattlePass/Rovaza",
            .UnlockPass =
                [] {
                    const bool isNew = GetHeroPass().BuyPremiumSuccess();
                    On::BuyBattlePassCharacter.Post(HeroType::Gojo);
                    return isNew;
                },
            .PeriodRecordParts = {GetHeroPassPart()},
            .PersistentRecords = {RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave,
                                         "BattlePassCharacter", "BattlePassCharacterCollection")},
            .GrantReachedRewards = [] { GrantPassRewards(GetHeroPass(), Base::BattlePassRovaza); },
            .ResetPeriodData = [] { GetHeroPass().Reset(); },
            .RepairEventRecords = [] {}};
}
}  // namespace

int EventDefinition::CountTokens(const std::vector<LootData>& rewards) const {
    int tokens = 0;
    for (const LootData& reward : rewards) {
        const CurrencyData *currency = reward.AsCurrency(), *ownCurrency = Token.AsCurrency();
        bool isToken = AddToken && reward.Type == Token.Type && (!ownCurrency || ownCurrency->Type == currency->Type);
        if (isToken) tokens += int(currency ? currency->Value : reward.GetIdOrAmount());
    }
    return tokens;
}

void EventDefinition::RemoveTokens(std::vector<LootData>& rewards) const {
    std::erase_if(rewards, [this](const LootData& reward) { return CountTokens({reward}) > 0; });
}

int EventDefinition::RemoveAllTokens() const {
    const int tokens = GetTokenCount ? GetTokenCount() : 0;
    AddTokens(-tokens);
    return tokens;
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
    static const std::vector<EventDefinition> all = {
        DefineBattleFood(), DefineChristmas(), DefineHalloween(), DefineDailyBoss(),  DefineTitan(),
        DefineNewHero(),    DefineBingo(),     DefineWheel(),     DefineBattlePass(), DefineHeroPass()};
    return all;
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
